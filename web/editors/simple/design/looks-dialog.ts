import { ChangeDetectionStrategy, Component, computed, inject, resource, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { borderColours } from '#web/document/designs/packs/palette';
import type { Resource } from '#web/document/designs/resources/read-resources';
import { lookOf, withoutLook } from '#web/document/placement/looks';
import { fittingVariant } from '#web/document/placement/shape-variants';
import { hasHalves } from '#web/document/product-rules';
import { putResource } from '#web/editors/shared/design/put-resource';
import { ResourcePicture } from '#web/editors/shared/design/resource-picture';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import type { Reach } from '#web/editors/shared/pages/page-selection';
import { changeBorders, changeLooks, selectedPhotos } from '#web/editors/shared/photos/borders';
import { ProjectSession } from '#web/editors/shared/project-session';

/** Widths of borders, in points. */
const widths = { option_none: 0, option_small: 3, option_medium: 6, option_large: 12 };

/** What photos wear: a border or one of the pack's frames, or a mask. It goes to one photo, those beside it, or all. */
@Component({
  selector: 'app-looks-dialog',
  imports: [DialogHeader, ResourcePicture, TranslatePipe],
  providers: [PackStore],
  templateUrl: './looks-dialog.html',
  styleUrl: './looks-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LooksDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  private readonly store = inject(PackStore);
  private readonly photo = selectedPhotos(this.session)[0];

  readonly kind = signal<'frames' | 'masks'>('frames');
  protected readonly words = computed(
    () => `lite.editor_${this.kind() === 'frames' ? 'border' : 'mask_selection'}` as const,
  );
  /** Frames, masks and colours come from the first pack until the customer has chosen one. */
  private readonly pack = resource({
    params: () => this.store.code() ?? this.store.offered.value()?.cards[0]?.code,
    loader: ({ params }) => this.store.load(params),
  });
  protected readonly resources = computed(() => {
    const { frames = [], masks = [] } = this.pack.value() ?? {};
    return this.kind() === 'frames'
      ? frames.map((frame) => resourceOf('frame', frame.overlayFile, { frame }))
      : masks.map(({ file, name }) => resourceOf('mask', fittingVariant(file, landscape), { id: name, isLight: true }));
  });
  protected readonly widths = Object.entries(widths).map(([text, width]) => ({ text, width }));
  protected readonly width = signal(lookOf(this.photo!) === 'border' ? (this.photo?.borderWidth ?? 0) : 0);
  protected readonly colour = signal(this.photo?.stroke ?? '#ffffff');
  protected readonly colours = computed(() => borderColours(this.pack.value()?.colours ?? []));
  protected readonly chosen = signal<Resource | undefined>(undefined);
  protected readonly reaches = computed((): readonly { readonly reach: Reach; readonly text: string }[] => {
    const { editor, product } = this.session;
    const page = editor.page();
    const isSpread = !!page && hasHalves(page, product());
    return [
      ...(editor.project().pages.length > 1 ? [{ reach: 'all', text: 'cta_all_photos' } as const] : []),
      { reach: 'page', text: isSpread ? 'cta_this_spread' : 'cta_this_canvas' },
      { reach: 'single', text: 'cta_this_photo' },
    ];
  });

  constructor() {
    this.store.isChoosing.set(!this.store.code());
  }

  protected setWidth(width: number): void {
    this.width.set(width);
    this.chosen.set(undefined);
  }
  protected setColour(colour: string): void {
    this.colour.set(colour);
    this.chosen.set(undefined);
    if (!this.width()) this.width.set(widths.option_small);
  }

  /** Nothing chosen takes off what the photos wear. */
  protected async apply(reach: Reach): Promise<void> {
    const resource = this.chosen();
    const [stroke, borderWidth] = [this.colour(), this.width()];
    if (resource) {
      if (!(await putResource(this.session, resource, reach))) return;
    } else if (this.kind() === 'frames' && borderWidth) changeBorders(this.session, { stroke, borderWidth }, reach);
    else {
      const isMask = this.kind() === 'masks';
      changeLooks(
        this.session,
        'border',
        (photo) => ((lookOf(photo) === 'mask') === isMask ? withoutLook(photo) : photo),
        reach,
      );
    }
    this.modal.close();
  }
}

/** The form of a mask that is shown to choose it. */
const landscape = { width: 3, height: 2 };

/** A pack's mask or frame, as the tools for all resources know it. */
const resourceOf = (kind: 'mask' | 'frame', file: string, more: Partial<Resource>): Resource => ({
  ...{ kind, file, id: '', size: { width: 0, height: 0 }, styleId: '', colour: '' },
  ...{ isLight: false, opacity: 1, rotation: 0 },
  ...more,
});

export const openLooks = (session: ProjectSession, kind: 'frames' | 'masks'): Promise<void> =>
  session.dialog<void, LooksDialog>(LooksDialog, { scrollable: true }, (dialog) => dialog.kind.set(kind));
