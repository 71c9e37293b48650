/*
 * Shows a resource as a tile or, on request, in its own proportions. Everything is derived from
 * the resource and size inputs, so a change of either renews the addresses. A frame is built from
 * two layers in the same grid cell, a painted landscape cut out by the mask and the border above
 * it, while other resources are one image with their rotation and opacity.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import type { Resource } from '#web/document/designs/resources/read-resources';
import { fittingVariant } from '#web/document/placement/shape-variants';
import { ProjectSession } from '../project-session';
import { kindsOfResource } from './kinds';
import { resourceSource } from './put-resource';

/**
 * Sample shape for choosing a frame's variant. It matches the 3 / 2 tiles that frames have in
 * kindsOfResource.
 */
const landscape = { width: 3, height: 2 };

/** Picture of a resource. A frame is shown with sample content. */
@Component({
  selector: 'app-resource-picture',
  template: `
    @if (frame(); as frame) {
      <i [style.mask-image]="frame.hole"></i>
      <img [src]="frame.border" alt="" loading="lazy" draggable="false" />
    } @else {
      <img
        [src]="address()"
        alt=""
        loading="lazy"
        draggable="false"
        [style.rotate.deg]="resource().rotation"
        [style.opacity]="resource().opacity"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-rows: minmax(0, 1fr);
      border-radius: var(--r-paper);
      overflow: hidden;
    }
    :host(.is-light) {
      background: #c1c1c1;
    }
    :host > * {
      grid-area: 1 / 1;
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
    :host(.fills) img {
      object-fit: cover;
    }
    i {
      background: linear-gradient(#a9b8c0, #dfe3e0 55%, #8d9a8f 55%);
      mask-size: 100% 100%;
    }
  `,
  host: {
    '[style.aspect-ratio]': 'shape()',
    '[class.is-light]': "resource().isLight && resource().kind !== 'background' && !frame()",
    '[class.fills]': "resource().kind === 'background'",
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResourcePicture {
  private readonly session = inject(ProjectSession);
  readonly resource = input.required<Resource>();
  /** Length of the longer side in pixels. */
  readonly size = input(200);
  /** Uses the resource's own aspect ratio instead of the one common to all tiles. */
  readonly whole = input(false, { transform: booleanAttribute });
  /**
   * A size of 600 by 400 gives "600 / 400" if the whole picture is wanted. A height of 0 would
   * make no usable ratio, so the shape common to the kind is used then.
   */
  protected readonly shape = computed(() => {
    const { kind, size } = this.resource();
    return this.whole() && size.height ? `${size.width} / ${size.height}` : kindsOfResource[kind].shape;
  });
  protected readonly address = computed(() => this.addressOf(this.resource().file));
  /**
   * Undefined sends the template to its branch for a plain image. Both files go through the same
   * variant choice, so that the hole and the border are picked for the same shape.
   */
  protected readonly frame = computed(() => {
    const { frame } = this.resource();
    if (!frame) return undefined;
    const { maskFile, overlayFile, orientations } = frame;
    const shown = (file: string) => this.addressOf(fittingVariant(file, landscape, orientations));
    return { hole: `url("${shown(maskFile)}")`, border: shown(overlayFile) };
  });

  /**
   * Replaces only the name in the source, so a frame's mask and overlay are looked up in the same
   * place as the resource's main file.
   */
  private addressOf(name: string): string {
    return this.session.pictures.address({ ...resourceSource(this.resource()), name }, this.size());
  }
}
