/*
 * Edits copies of pictures and leaves the project alone. `begin` has to run first: it fills
 * `originals` and picks the starting `index`. Each edit then goes through `change`, which stores
 * the new version in `changed` under the picture's id, and `picture` prefers that version to the
 * original. The crop frame, the effects and the drawn page are all derived from `picture`, so they
 * follow each edit and each step to another picture.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import { Editor } from '#web/canvas/editor';
import type { PageStage } from '#web/canvas/page-stage';
import { PageView } from '#web/canvas/page-view';
import { easyPolicy } from '#web/canvas/policy';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { dateLocale } from '#web/core/edition/globals';
import { holdWork } from '#web/core/leaving';
import { photoSize } from '#web/document/photo-record';
import { coverHolder, turnHolder, turnPicture, UNEDITED } from '#web/document/placement/placement';
import { type Box, isContentLocked, type PageObject, type Project } from '#web/document/project';
import { readProduct } from '#web/document/read-product';
import { zoomLimit } from '../photos/photo-tools';
import { PictureSlider } from '../photos/picture-slider';
import { ProjectSession } from '../project-session';
import { cropTo, shownPartOf, largestFrame } from './crop';
import { CropFrame } from './crop-frame';
import { canEdit, type Edited, editable, wholePicture } from './edited-picture';
import { type Effects, readEffects, withEffects } from './effects';

const dates = new DateFormat(dateLocale, { dateStyle: 'medium', timeStyle: 'short' });

/** Dialog to edit the pictures of a page. Closes with the pictures that were changed. */
@Component({
  selector: 'app-photo-editor',
  imports: [CropFrame, DialogHeader, IconButton, Icon, PageView, PictureSlider, TranslatePipe],
  templateUrl: './photo-editor.html',
  styleUrl: './photo-editor.css',
  // Escape only closes the dialog if nothing was changed.
  host: { '(keydown.escape)': 'changed().size || modal.dismiss()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoEditor {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly session = inject(ProjectSession);
  private readonly originals = signal<readonly Edited[]>([]);
  /**
   * Edited versions by `elementId`. No method here removes an entry, so a picture that was edited
   * and then reverted still counts as changed. `openPhotoEditor` compares the fields at the end
   * and leaves such an object as it is.
   */
  protected readonly changed = signal<ReadonlyMap<string, Edited>>(new Map());
  protected readonly index = signal(0);
  protected readonly count = computed(() => this.originals().length);
  /**
   * Undefined until `begin` has run. The computed values below that assert it with `!` are
   * evaluated when first read, so they mustn't be read before that.
   */
  protected readonly picture = computed(() => {
    const original = this.originals()[this.index()];
    return original && (this.changed().get(original.elementId) ?? original);
  });
  protected readonly effects = computed(() => readEffects(this.picture()?.filters));
  /**
   * Also true if only filters remain that the sliders and tones don't show, such as `Convolute`,
   * which `withEffects` keeps.
   */
  protected readonly hasEffects = computed(() => !!this.picture()?.filters?.length);
  protected readonly frame = computed(() => shownPartOf(this.picture()!));
  /** The smallest width of the frame at which the picture doesn't print badly. */
  protected readonly least = computed(() => {
    // A frame that is already narrower than the zoom limit allows keeps its width as the minimum,
    // or the first touch would force it wider. If the largest frame is 1 wide and the limit is 2,
    // the minimum is 0.5, but for a present width of 0.3 it is 0.3.
    const picture = this.picture()!;
    return Math.min(this.frame().width, largestFrame(picture).width / zoomLimit(this.session, picture));
  });
  protected readonly takenAt = computed(() => {
    const { owner, currentImageName } = this.picture()!;
    const photo = owner === 'admin' ? undefined : this.session.photos.photo(currentImageName!);
    // The `T` turns the stored text into the ISO form that `Date` is sure to parse. An unknown
    // photo gives an empty text and so an invalid date, which is shown as nothing.
    const time = new Date(photo?.imageDate.replace(' ', 'T') ?? '');
    return Number.isNaN(time.getTime()) ? '' : dates.format(time);
  });

  /** Shows the whole picture as a page of its own, so that it is drawn like any other page. */
  protected readonly surface = new Editor({ ...this.session.context(), product: readProduct({}) }, easyPolicy);
  protected readonly stage = signal<PageStage | undefined>(undefined);
  /**
   * Cropping makes a new `picture` but mostly an equal page, and comparing by content keeps the
   * effect below from running for each movement of the frame. A picture of 12 by 8 gives a page of
   * 30 by 20, and so does the same picture at 6 by 4 after a crop.
   */
  private readonly whole = computed(() => this.picture() && wholePicture(this.picture()!), {
    equal: (a, b) => JSON.stringify(a) === JSON.stringify(b),
  });

  protected readonly tones = [
    { tone: 'Original', text: 'filter_effect.original_object_label' },
    { tone: 'Sepia', text: 'filter_effect.sepia_object_label' },
    { tone: 'Grayscale', text: 'filter_effect.shades_of_grey_object_label' },
  ] as const;
  protected readonly sliders = [
    { amount: 'brightness', min: -0.5, max: 0.5, step: 0.05 },
    { amount: 'contrast', min: -0.5, max: 0.5, step: 0.05 },
    { amount: 'blur', min: 0, max: 1, step: 0.1 },
  ] as const;
  protected readonly isLarge = signal(false);

  constructor() {
    holdWork('photo', () => this.changed().size > 0);
    effect(() => {
      const page = this.whole();
      if (!page) return;
      const project: Project = { pages: [page], photos: [], orientation: 'square' };
      // The page has the id of its picture. An edit of the same picture therefore amends the open
      // project, while stepping to another picture opens a new one.
      if (this.surface.pageId() === page.id) this.surface.amend(() => project);
      else this.surface.open(project);
    });
  }

  /** Starts with a picture. With `prints`, the customer can go through these, and their paper turns with the photo. */
  begin(object: PageObject, prints?: readonly PageObject[]): void {
    if (prints) this.turned = turnHolder;
    // Found by identity, so `object` has to come from the project as it is now, not from a copy.
    const page = this.session.editor.project().pages.find(({ objects }) => objects.includes(object));
    const alike = (prints ?? page?.objects ?? []).filter(
      (each): each is Edited => each.elementType === object.elementType && canEdit(each) && !isContentLocked(each),
    );
    this.originals.set(alike.map(editable));
    // Searched in `alike` because `editable` makes copies, among which `object` itself wouldn't be
    // found.
    this.index.set(alike.findIndex((each) => each === object));
  }

  /**
   * How a quarter turn is done. `begin` replaces it for prints, so `turn` and `revert` needn't
   * tell the two cases apart.
   */
  private turned: (picture: Edited, by: 90 | 180 | 270 | -90) => Edited = turnPicture;

  /** Index of the next or previous picture. Wraps around at both ends. */
  protected beside(step: 1 | -1): number {
    // Adding the count keeps the remainder from being negative: from index 0 of 3, a step of -1
    // gives (0 - 1 + 3) % 3 = 2.
    return (this.index() + step + this.count()) % this.count();
  }

  /**
   * Applies an edit on top of the earlier ones. The map is copied because a signal compares by
   * identity and wouldn't report a change inside the same map.
   */
  private change(next: (picture: Edited) => Edited): void {
    const picture = this.picture()!;
    this.changed.update((changed) => new Map(changed).set(picture.elementId, next(picture)));
  }

  /** Crops the picture to a frame. If the holder showed the whole photo, it no longer does. */
  protected crop(frame: Box): void {
    this.change((picture) => ({ ...cropTo(picture, frame), isFitImage: undefined }));
  }

  protected maximise(): void {
    this.crop(largestFrame(this.picture()!));
  }

  protected turn(): void {
    this.change((picture) => this.turned(picture, -90));
  }

  protected mirror(side: 'flipX' | 'flipY'): void {
    this.change((picture) => ({ ...picture, [side]: !picture[side] }));
  }

  /**
   * Reads all present effects, replaces the given ones and writes the whole set back. Setting the
   * contrast thus keeps the brightness and the tone.
   */
  protected setEffects(effects: Partial<Effects>): void {
    this.change((picture) => ({
      ...picture,
      filters: withEffects(picture.filters, { ...readEffects(picture.filters), ...effects }),
    }));
  }

  /** Created once, so that the slider's input stays the same function. */
  protected readonly slide = {
    brightness: (brightness: number) => this.setEffects({ brightness }),
    contrast: (contrast: number) => this.setEffects({ contrast }),
    blur: (blur: number) => this.setEffects({ blur }),
    // Opacity is a field of the picture and not one of its filters, so it bypasses `setEffects`.
    opacity: (opacity: number) => this.change((picture) => ({ ...picture, opacity })),
  };

  protected enhance(isOn: boolean): void {
    this.change((picture) => ({ ...picture, optimize: isOn ? undefined : false }));
  }

  /** Resets the picture to how it was when it was placed, without any edits. */
  protected revert(): void {
    const photo = this.session.photos.photo(this.picture()!.currentImageName!);
    this.change((picture) => {
      const rotation = photo?.rotation ?? 0;
      // Turn that leads back to the photo's own rotation, brought into the range from 0 to 359.
      // From 90 back to 0 the difference is -90, which becomes 270. The cast below relies on
      // rotations being multiples of 90.
      const back = (((rotation - (picture.rotation ?? 0)) % 360) + 360) % 360;
      // Turned before `coverHolder` runs, because for prints this also turns the holder that the
      // photo then has to cover.
      const upright = back ? this.turned(picture, back as 90 | 180 | 270) : picture;
      // If the photo isn't known or has no width, the present size of the turned picture is used.
      const size = photo?.width ? photoSize(photo) : { width: upright.imageWidth, height: upright.imageHeight };
      return { ...upright, ...UNEDITED, ...coverHolder(size, upright) };
    });
  }

  protected enlarge(): void {
    this.isLarge.update((is) => !is);
    this.modal.update({ fullscreen: this.isLarge() });
  }
}
