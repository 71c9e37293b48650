import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  resource,
  signal,
} from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { PagePicture } from '#web/canvas/page-picture';
import type { Question } from '#web/core/ask';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SearchField } from '#web/core/controls/search-field';
import { textFinder } from '#web/core/language/find-text';
import { borderColours } from '#web/document/designs/packs/palette';
import type { Resource } from '#web/document/designs/resources/read-resources';
import { type Border, FIRST_BORDER, photoLookOf, withBorder, withoutLook } from '#web/document/placement/looks';
import { fittingVariant, withoutVariant } from '#web/document/placement/shape-variants';
import { hasHalves } from '#web/document/product-rules';
import type { Page, Photo } from '#web/document/project';
import { putResource, wearing } from '#web/editors/shared/design/put-resource';
import { ResourcePicture } from '#web/editors/shared/design/resource-picture';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import type { Reach } from '#web/editors/shared/pages/page-selection';
import {
  changeBorders,
  changeLooks,
  mayReplace,
  photosIn,
  replacedBy,
  selectedPhotos,
} from '#web/editors/shared/photos/borders';
import { ProjectSession } from '#web/editors/shared/project-session';
import { colourNames } from '#web/editors/shared/texts/colours/spoken-colours';

/** The offered border widths in points, and the existing widths that count as each of them. */
const widths: readonly { text: string; width: number; isLike: (width: number) => boolean }[] = [
  { text: 'option_none', width: 0, isLike: (width) => !width },
  { text: 'option_small', width: 3, isLike: (width) => width > 0 && width <= 3 },
  { text: 'option_medium', width: 6, isLike: (width) => width > 3 && width <= 6 },
  { text: 'option_large', width: 12, isLike: (width) => width > 6 },
];

/** The chosen or current look. 'none' removes the look, undefined means that nothing is chosen. */
type Choice = Resource | Border | 'none';
const isBorder = (choice?: Choice): choice is Border => typeof choice === 'object' && 'borderWidth' in choice;

/** Chooses a border, frame or mask, and applies it to one photo, to all photos of the page or to all of the project. */
@Component({
  selector: 'app-looks-dialog',
  imports: [DialogHeader, PagePicture, ResourcePicture, SearchField, TranslatePipe],
  providers: [PackStore],
  templateUrl: './looks-dialog.html',
  styleUrl: './looks-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class LooksDialog {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly session = inject(ProjectSession);
  private readonly store = inject(PackStore);
  private readonly findText = textFinder(inject(TranslateService));
  private readonly photo = selectedPhotos(this.session)[0];

  readonly kind = signal<'frames' | 'masks'>('frames');
  protected readonly words = computed(
    () => `lite.editor_${this.kind() === 'frames' ? 'border' : 'mask_selection'}` as const,
  );
  /** Frames, masks and colors come from the first offered pack until the customer has chosen a pack. */
  private readonly pack = resource({
    params: () => this.store.code() ?? this.store.offered.value()?.cards[0]?.code,
    loader: ({ params }) => this.store.load(params),
  });
  protected readonly resources = computed(() => {
    const { frames = [], masks = [] } = this.pack.value() ?? {};
    return this.kind() === 'frames'
      ? frames.map((frame) => resourceOf('frame', frame.overlayFile, { frame }))
      : masks.map(({ file, name }) =>
          resourceOf('mask', fittingVariant(file, landscape), { name: this.wordsFor(file) ?? name, isLight: true }),
        );
  });
  protected readonly search = signal('');
  /** The looks that match the search, each with a page that shows it on the selected photo. */
  protected readonly shown = computed(() => {
    const wanted = this.search().trim().toLowerCase();
    return this.resources()
      .filter(({ name, file }) => `${name} ${file}`.toLowerCase().includes(wanted))
      .map((each) => ({ resource: each, page: this.photo && pageOf(wearing(this.photo, each)) }));
  });
  /**
   * The project's context without a product code, so that only the photo is drawn and nothing that the product prints
   * on its pages.
   */
  protected readonly context = computed(() => {
    const context = this.session.context();
    return { ...context, product: { ...context.product, productCode: '' } };
  });
  protected readonly widths = widths;
  protected readonly colours = computed(() => borderColours(this.pack.value()?.colours ?? []));
  protected readonly names = colourNames(this.colours);
  /** The current look of the photo. */
  private readonly worn = computed((): Choice | undefined => {
    const { maskImage, frameOverlayImage, stroke, borderWidth } = this.photo ?? {};
    const look = this.photo && photoLookOf(this.photo);
    if (this.kind() === 'frames' && !look) return 'none';
    if (this.kind() === 'frames' && look === 'border') return { stroke: stroke!, borderWidth: borderWidth! };
    const file = frameOverlayImage ?? maskImage;
    return this.resources().find((each) => file && withoutVariant(each.file) === withoutVariant(file));
  });
  private readonly wanted = signal<Choice | undefined>(undefined);
  protected readonly chosen = computed(() => this.wanted() ?? this.worn());
  protected readonly border = computed(() => {
    const chosen = this.chosen();
    return isBorder(chosen) ? chosen : undefined;
  });
  /** Width of the border. Undefined if a mask or frame is chosen. */
  protected readonly width = computed(() => (this.chosen() === 'none' ? 0 : this.border()?.borderWidth));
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
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Scrolls to the current look, which may be far down the list.
    afterRenderEffect(() => {
      if (this.resources().length) host.querySelector('.looks .on')?.scrollIntoView({ block: 'nearest' });
    });
  }

  /** The words for the shape of a mask, which the last word of its file's name tells: "mask-oval.png". */
  private wordsFor(file: string): string | undefined {
    return this.findText(`web.mask_${/[^-.]+(?=\.\w+$)/.exec(file)?.[0]}`);
  }

  protected readonly choose = (choice: Choice): void => this.wanted.set(choice);

  protected setWidth(borderWidth: number): void {
    this.choose(borderWidth ? { stroke: this.border()?.stroke ?? '#ffffff', borderWidth } : 'none');
  }

  protected setColour(stroke: string): void {
    this.choose({ stroke, borderWidth: this.border()?.borderWidth ?? FIRST_BORDER });
  }

  protected async apply(reach: Reach): Promise<void> {
    const chosen = this.chosen();
    const isMask = this.kind() === 'masks';
    if (!chosen || !(await this.mayReplace(chosen, reach))) return;
    const question = reach === 'all' ? this.questionForAll(chosen) : undefined;
    const bare = (photo: Photo) => ((photoLookOf(photo) === 'mask') === isMask ? withoutLook(photo) : photo);
    const isDone = isBorder(chosen)
      ? await changeBorders(this.session, chosen, reach, { question })
      : chosen === 'none'
        ? await changeLooks(this.session, { step: 'border', next: bare, reach, question })
        : await putResource(this.session, chosen, reach, { question });
    if (isDone) this.modal.close();
  }

  /** Asks before photos of the open page lose their current look. */
  private async mayReplace(chosen: Choice, reach: Reach): Promise<boolean> {
    if (reach === 'all' || chosen === 'none') return true;
    const look = replacedBy(photosIn(this.session, reach), (photo) => dressed(photo, chosen));
    return !look || mayReplace(this.session, look);
  }

  private questionForAll(chosen: Choice): Question<string> {
    const texts = `lite.editor_${this.kind() === 'frames' ? 'frame' : 'mask'}_selection`;
    const what = chosen === 'none' ? 'remove' : 'apply';
    return {
      title: `${texts}.confirm_${what}_all_title`,
      text: `${texts}.confirm_${what}_all_message`,
      buttons: [
        { answer: 'no', text: 'cancel' },
        { answer: 'apply', text: 'lite.editor_frame_selection.btn_apply' },
      ],
    };
  }
}

const dressed = (photo: Photo, look: Resource | Border): Photo =>
  isBorder(look) ? withBorder(photo, look) : wearing(photo, look);

/** Creates a page that a photo fills completely. */
const pageOf = (photo: Photo): Page => ({
  id: '',
  kind: 'page',
  width: photo.width,
  height: photo.height,
  objects: [{ ...photo, left: 0, top: 0, angle: 0 }],
});

/** Aspect ratio in which masks are shown in the list. */
const landscape = { width: 3, height: 2 };

/** Converts a mask or frame of a pack into a resource, which the shared tools can apply. */
const resourceOf = (kind: 'mask' | 'frame', file: string, more: Partial<Resource>): Resource => ({
  kind,
  file,
  name: '',
  size: { width: 0, height: 0 },
  styleId: '',
  colour: '',
  isLight: false,
  opacity: 1,
  rotation: 0,
  ...more,
});

export const openLooks = (session: ProjectSession, kind: 'frames' | 'masks'): Promise<void> =>
  session.dialog<void, LooksDialog>(LooksDialog, { scrollable: true }, (dialog) => dialog.kind.set(kind));
