import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import type { Resource, ResourceGroup, ResourceKind } from '#web/document/designs/resources/read-resources';
import { photoLookOf, withoutLook } from '#web/document/placement/looks';
import { withoutVariant } from '#web/document/placement/shape-variants';
import { takeFiles } from '#web/photos/intake/chosen-files';
import { LoadingNotice } from '../loading-notice';
import { isAllowed } from '../objects/rights';
import { BorderTool } from '../photos/border-tool';
import { changeLooks, selectedPhotos } from '../photos/borders';
import { startDrag } from '../photos/dragging';
import { ProjectSession } from '../project-session';
import { DesignStore } from './design-store';
import { kindsOfResource } from './kinds';
import { uploadBackgrounds } from './own-backgrounds';
import { putResource } from './put-resource';
import { ResourcePicture } from './resource-picture';
import { ResourcePreview } from './resource-preview';

/**
 * Panel with backgrounds, overlays, stickers, masks or frames: those for every project, and those of the project's
 * theme.
 */
@Component({
  selector: 'app-resource-panel',
  imports: [LoadingNotice, BorderTool, Icon, NgTemplateOutlet, ResourcePicture, ResourcePreview, TranslatePipe],
  templateUrl: './resource-panel.html',
  styleUrl: './resource-panel.css',
  host: { class: 'ed-panel', role: 'complementary' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResourcePanel {
  private readonly session = inject(ProjectSession);
  protected readonly store = inject(DesignStore);
  readonly kind = input.required<ResourceKind>();
  protected readonly words = computed(() => kindsOfResource[this.kind()]);

  protected readonly hasBorders = computed(() => this.kind() === 'frame' && isAllowed(this.session, 'PH_brd_color'));
  protected readonly hasOfTheme = computed(() => !!this.store.ofTheme.value()?.[this.kind()].length);
  /** Shows the theme's resources first, if it has any. */
  protected readonly isOfTheme = linkedSignal(() => this.hasOfTheme());
  protected readonly groups = computed(() => {
    // The panel then only offers borders.
    if (this.kind() === 'frame' && !isAllowed(this.session, 'isFrameAllowed')) return [];
    const set = this.isOfTheme() ? this.store.ofTheme.value() : this.store.common.value();
    return set?.[this.kind()];
  });
  protected readonly own = computed(() => (this.kind() === 'background' ? this.store.ownBackgrounds() : []));
  /** The group whose variants are shown. */
  protected readonly open = linkedSignal<unknown, ResourceGroup | undefined>({
    source: this.groups,
    computation: () => undefined,
  });
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  /** Scroll position of the groups before one of them was opened. */
  private place = 0;
  private readonly injector = inject(Injector);
  /** The resource that is shown enlarged beside the panel. */
  protected readonly preview = linkedSignal<unknown, Resource | undefined>({
    source: this.kind,
    computation: () => undefined,
  });
  protected readonly isUploading = signal(false);

  /** Files on the open page or of the selected photos. */
  private readonly used = computed(() => {
    const { editor } = this.session;
    const photos = selectedPhotos(this.session).map(
      ({ maskImage, frameOverlayImage }) => frameOverlayImage ?? maskImage,
    );
    const others = editor.page()?.objects.map((each) => 'currentImageName' in each && each.currentImageName) ?? [];
    return new Set<unknown>([...photos, ...others]);
  });
  protected readonly isUsed = ({ file, kind, frame }: Resource): boolean =>
    this.used().has(frame ? withoutVariant(frame.overlayFile) : kind === 'mask' ? withoutVariant(file) : file);
  /** Whether a selected photo has a mask or frame that can be removed. */
  protected readonly canTakeOff = computed(() =>
    selectedPhotos(this.session).some((photo) => photoLookOf(photo) === this.kind()),
  );

  protected choose(group: ResourceGroup): void {
    const [first, more] = group.members;
    this.preview.set(undefined);
    if (more) this.enter(group);
    // A sticker is added at once and can be moved later. For all other resources, the customer first chooses where to
    // apply them.
    else if (first!.kind === 'clipart') this.put(first!);
    else this.preview.set(first);
  }

  private enter(group: ResourceGroup): void {
    this.place = this.list().nativeElement.scrollTop;
    this.open.set(group);
    this.scrollTo(0);
  }

  protected leave(): void {
    this.open.set(undefined);
    this.scrollTo(this.place);
  }

  private scrollTo(top: number): void {
    afterNextRender(() => (this.list().nativeElement.scrollTop = top), { injector: this.injector });
  }

  protected put(resource: Resource): void {
    this.preview.set(undefined);
    void putResource(this.session, resource, this.words().usual);
  }

  protected takeOff(): void {
    void changeLooks(this.session, { step: `${this.kind()}remove`, next: withoutLook, reach: 'single' });
  }

  protected drag(event: DragEvent, resource: Resource): void {
    startDrag(event, 'resource', JSON.stringify(resource));
  }

  protected async upload(chooser: HTMLInputElement): Promise<void> {
    const files = takeFiles(chooser);
    this.isUploading.set(true);
    try {
      await uploadBackgrounds(this.session, this.store, files);
    } finally {
      this.isUploading.set(false);
    }
  }
}
