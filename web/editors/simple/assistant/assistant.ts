/*
 * Offers one-click changes to the open book: borders, layouts, order of photos, cover photo, zoom,
 * theme and captions. Computed values derive from the project, its photos and the pack store what
 * can be offered at the moment. Apart from designing the whole book, the changes run through
 * act(), which admits one at a time and hands it a fresh step object to record its edits under.
 * That object is then kept in `last`, so that undo() can take back the whole group while it is
 * still the newest in the history.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { keepValue, keptValue } from '#web/core/kept-values';
import { noAnswer } from '#web/core/no-answer';
import { withPage } from '#web/document/changes';
import { withPackFaces } from '#web/document/designs/packs/apply-pack';
import { borderColours, rankByPalette } from '#web/document/designs/packs/palette';
import type { PackCard } from '#web/document/designs/packs/read-pack';
import { knownAbout } from '#web/document/layout/automatic/choosing/choose-photos';
import type { Place } from '#web/document/layout/page-side';
import { contentOf } from '#web/document/layout/page-side';
import { sidesOf } from '#web/document/layout/sides';
import type { PhotoRecord } from '#web/document/photo-record';
import { photoLookOf } from '#web/document/placement/looks';
import { ensureAnalysed } from '#web/editors/shared/auto-design/look-at';
import type { CoverSide } from '#web/editors/shared/auto-design/wizard-state';
import { mixablePhotos } from '#web/editors/shared/layouts/layout-tools';
import { canChangeNow } from '#web/editors/shared/occupy';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import { layoutOptions } from '#web/editors/shared/pages/box-photos';
import { showPage } from '#web/editors/shared/pages/page-commands';
import { ProjectSession } from '#web/editors/shared/project-session';
import { colourNames } from '#web/editors/shared/texts/colours/spoken-colours';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { CaptionService } from './captions';
import { commonColours } from './common-colours';
import { withCoverPhoto } from './cover-photo';
import { AssistantFold } from './fold';
import { buildFallbackCaption, hasCaption, photosOn, withCaption, writeCaption } from './put-caption';
import {
  colourBorders,
  matchBorders,
  type Scope,
  shuffleLayouts,
  type Sides,
  swapPhotosOfSides,
  applyPackQuietly,
  zoomIn,
} from './quick-changes';
import { designByItself } from './run';
import { Segments } from './segments';

/** Offers quick changes to a book, each of which can be undone right there. */
@Component({
  selector: 'app-assistant',
  imports: [AssistantFold, IconButton, Icon, PhotoThumb, Segments, TranslatePipe],
  templateUrl: './assistant.html',
  styleUrl: './assistant.css',
  host: { class: 'ed-panel', role: 'complementary' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Assistant {
  protected readonly session = inject(ProjectSession);
  protected readonly store = inject(PackStore);
  protected readonly writer = inject(CaptionService);

  /** Whether to introduce the assistant. The introduction is shown once on each computer. */
  protected readonly isNew = signal(keptValue('knowsAssistant') === null);

  protected readonly borderScope = signal<Scope>('all');
  protected readonly zoomScope = signal<Scope>('page');
  protected readonly layoutSide = signal<Sides>('both');
  protected readonly captionSide = signal<Sides>('both');
  protected readonly coverSide = signal<CoverSide>('front');
  protected readonly scopes: readonly Scope[] = ['all', 'page'];
  protected readonly sides: readonly Sides[] = ['both', 'left', 'right'];

  protected readonly isBusy = signal(false);
  protected readonly isWriting = signal(false);
  /** Number of photos that the last zoom changed. */
  protected readonly zoomed = signal<number | undefined>(undefined);
  /** Whether a side got a simple caption because the caption service had none. */
  protected readonly isCaptionSimple = signal(false);

  /**
   * The step object of the last change made here. It carries no data; its identity alone marks the
   * group in the history.
   */
  private readonly last = signal<object | undefined>(undefined);
  /**
   * Turns false as soon as another group is the newest, so that this undo can't reach past later
   * work.
   */
  protected readonly canUndo = computed(() => !!this.last() && this.session.editor.history.lastGroup() === this.last());

  protected readonly photos = computed(() => this.session.photos.of(this.session.editor.project()));
  protected readonly hasPhotosOnPages = computed(() => this.session.photos.uses().size > 0);
  /**
   * All photos that have been on pages since the panel opened. A photo that another one replaced can still be chosen
   * again.
   */
  private readonly onPages = linkedSignal<ReadonlyMap<string, number>, ReadonlySet<string>>({
    source: this.session.photos.uses,
    // `before` holds the previous result, so the set only grows. If photo A was on a page and B
    // takes its place, the set holds both A and B.
    computation: (uses, before) => new Set([...(before?.value ?? []), ...uses.keys()]),
  });
  /** The photos offered for the cover: those on the pages, or all photos of the project if there are none. */
  protected readonly forCover = computed(() => {
    const known = this.onPages();
    return known.size ? this.photos().filter(({ Image }) => known.has(Image)) : this.photos();
  });
  private readonly known = computed(() => knownAbout(this.photos()));
  private readonly colours = computed(() => commonColours(this.photos(), this.known()));
  protected readonly cards = computed(() => this.store.offered.value()?.cards ?? []);
  /** The packs that best match the colors of the photos. Empty while the colors are unknown. */
  protected readonly suggested = computed(() =>
    rankByPalette(this.colours(), this.cards(), (card) => card.colours).slice(0, 2),
  );
  protected readonly borders = computed(() => borderColours(this.store.pack.value()?.colours ?? []));
  protected readonly names = colourNames(this.borders);
  protected readonly suggestedBorder = computed(
    () => rankByPalette(this.colours(), this.borders(), (colour) => [colour])[0],
  );
  /**
   * The border colour to show as chosen for the current scope. Photos without a border look are
   * left out. One common colour is returned; two different ones, or no bordered photo at all, give
   * undefined, since every() is true for an empty list and its first entry is undefined.
   */
  protected readonly appliedBorder = computed(() => {
    const { editor, view } = this.session;
    const pages = editor.project().pages.filter(({ id }) => this.borderScope() === 'all' || id === view.page());
    const worn = pages.flatMap(({ objects }) =>
      objects.flatMap((object) =>
        object.elementType === 'image' && photoLookOf(object) === 'border' ? object.stroke : [],
      ),
    );
    return worn.every((stroke) => stroke === worn[0]) ? worn[0] : undefined;
  });

  protected readonly cover = computed(() => this.session.editor.project().pages.find(({ kind }) => kind === 'cover'));
  protected readonly covers = computed((): readonly CoverSide[] => {
    const { editor, product } = this.session;
    const page = this.cover();
    const sides = page ? sidesOf(editor.project(), page, product()) : [];
    // The back can be chosen only if the cover has a left side. Without a cover the list still
    // holds the front.
    return sides.includes('left') ? ['front', 'back'] : ['front'];
  });
  protected readonly coverPhotos = computed(() => {
    const page = this.cover();
    // On an open cover the front lies on the right and the back on the left. setCoverPhoto() uses
    // the same mapping, and the two must agree for the marked photos to be those that would be
    // replaced.
    const side = this.coverSide() === 'front' ? 'right' : 'left';
    const there = page ? contentOf({ page, side, product: this.session.product() }).photos : [];
    return new Set(there.map(({ currentImageName }) => currentImageName));
  });
  /** The sides of the open spread that have photos. */
  private readonly places = computed((): readonly Place[] => {
    // The conditions for shuffling and captions below rest on this list, so an open page without
    // photos, or no open page, turns them all off.
    const { editor, product } = this.session;
    const [project, page] = [editor.project(), editor.page()];
    if (!page) return [];
    return sidesOf(project, page, product())
      .map((side) => ({ project, page, side, product: product() }))
      .filter((place) => contentOf(place).photos.length);
  });
  protected readonly canShuffleLayout = computed(() => this.places().length > 0);
  /**
   * One side within the chosen scope must have at least two photos that can trade places; two
   * sides with one photo each aren't enough.
   */
  protected readonly canShufflePhotos = computed(() =>
    this.places().some((place) => ['both', place.side].includes(this.layoutSide()) && mixablePhotos(place).length > 1),
  );
  /**
   * Needs a photo that is on a page and whose analysis has already found a face. Photos not yet
   * analysed don't count.
   */
  protected readonly canZoomToFace = computed(() => {
    const uses = this.session.photos.uses();
    return this.photos().some(({ Image, analysis }) => analysis?.faces?.length && uses.has(Image));
  });
  protected readonly canGenerateCaptions = computed(
    () => !!this.writer.name && this.session.editor.page()?.kind !== 'cover' && this.places().length > 0,
  );

  constructor() {
    this.store.isChoosing.set(true);
  }

  /**
   * Runs outside act(), so it neither sets isBusy nor leaves a step for the undo of this panel.
   */
  protected readonly designAll = (): Promise<void> => designByItself(this.session);

  protected skipIntroduction(): void {
    this.isNew.set(false);
    keepValue('knowsAssistant', 'Yes');
  }

  protected undo(): void {
    // Requires a step in `last`, which canUndo guarantees while it is true.
    this.session.editor.history.undoGroup(this.last()!);
  }

  protected colourBorders(colour: string): Promise<void> {
    return this.act((step) => colourBorders(this.session, colour, this.borderScope(), step));
  }

  protected refreshBorders(): Promise<void> {
    return this.act(async (step) => {
      const pack = this.store.pack.value();
      const uses = this.session.photos.uses();
      const placed = this.photos().filter(({ Image }) => uses.has(Image));
      if (!pack) return;
      // Waits for the analysis of the photos on pages, so that matching uses its result and not
      // the possibly incomplete `known` of this panel.
      const known = await ensureAnalysed(this.session, placed);
      await matchBorders(this.session, pack, known, this.borderScope(), step);
    });
  }

  protected shuffleLayout(): Promise<void> {
    return this.act((step) => shuffleLayouts(this.session, this.layoutSide(), step));
  }

  protected shufflePhotoOrder(): Promise<void> {
    return this.act((step) => swapPhotosOfSides(this.session, this.layoutSide(), step));
  }

  protected setCoverPhoto(photo: PhotoRecord): Promise<void> {
    const side = this.coverSide() === 'front' ? 'right' : 'left';
    return this.act((step) => {
      const { editor } = this.session;
      editor.change(
        'replace_photo',
        (project) => withCoverPhoto(project, photo, side, layoutOptions(this.session)),
        step,
      );
      // Opens the cover after the change, because the customer may be on another page and wouldn't
      // see the result. A cover must exist here.
      showPage(this.session, this.cover()!.id);
    });
  }

  protected zoomToFace(): Promise<void> {
    // act() clears the number before the change starts, so the count of an earlier zoom doesn't
    // stay visible while this one runs.
    return this.act(async (step) => this.zoomed.set(await zoomIn(this.session, this.zoomScope(), step)));
  }

  protected applyTheme({ code }: PackCard): Promise<void> {
    return this.act(async (step) => {
      const pack = await this.store.load(code);
      // The pack's colours are matched with what is known about the photos now, without waiting
      // for further analysis. If the pack can't be had, a message appears and nothing is recorded,
      // which leaves an earlier undo available.
      if (pack) await applyPackQuietly(this.session, pack, this.known(), step);
      else this.session.toasts.error(noAnswer());
    });
  }

  /**
   * Sends the photos of each side to the caption service together. A side gets a simple caption if the service has
   * none.
   */
  protected async generateCaptions(): Promise<void> {
    const wanted = this.places().filter(({ side }) => this.captionSide() === 'both' || side === this.captionSide());
    // One side with a caption is enough to ask, and the answer then holds for all wanted sides.
    if (wanted.some(hasCaption) && !(await this.mayReplace())) return;
    this.isCaptionSimple.set(false);
    this.isWriting.set(true);
    await this.act(async (step) => {
      const { session } = this;
      for (const { page, side } of wanted) {
        // Looks up the project and page afresh at each call. The page from `wanted` is a snapshot:
        // the service takes time to answer, and the caption of the left side has already changed
        // the project when the right side's turn comes. Building on the snapshot would drop that
        // caption.
        const place = (): Place => {
          const project = session.editor.project();
          return { project, page: project.pages.find(({ id }) => id === page.id)!, side, product: session.product() };
        };
        const photos = photosOn(place(), session);
        const written = await writeCaption(this.writer, session.pictures, photos);
        if (!written) this.isCaptionSimple.set(true);
        const caption = written ?? buildFallbackCaption(photos);
        const pack = this.store.pack.value();
        // Without even a simple caption this side stays as it is, and the loop goes on to the
        // next.
        if (!caption) continue;
        const captioned = withCaption(place(), caption, session.context().newText, layoutOptions(session));
        const dressed = pack ? withPackFaces(captioned, pack) : captioned;
        // Both sides share one step, so a single undo removes the captions of the whole spread.
        session.editor.change('text', (project) => withPage(project, page.id, () => dressed), step);
      }
    });
    this.isWriting.set(false);
  }

  private async mayReplace(): Promise<boolean> {
    const answer = await this.session.ask({
      title: 'lite.editor_assistant.again_title',
      text: 'lite.editor_assistant.again_text',
      buttons: [
        { answer: 'no', text: 'cancel' },
        { answer: 'again', text: 'lite.editor_assistant.again_ok' },
      ],
    });
    // Closing the question without an answer counts as a no.
    return answer === 'again';
  }

  /** Runs one change at a time, each as its own undo step. */
  private async act(change: (step: object) => unknown): Promise<void> {
    const { editor } = this.session;
    // A second change is dropped, not queued. There is no await between this check and setting
    // isBusy, so two quick clicks can't both get through.
    if (this.isBusy()) return;
    // A new object each time, since groups are told apart by identity and not by content.
    const step = {};
    this.isBusy.set(true);
    this.zoomed.set(undefined);
    try {
      if (!(await canChangeNow(this.session))) return;
      editor.settle();
      await change(step);
    } finally {
      // Also reached when the change is refused or throws, so the panel doesn't stay locked.
      this.isBusy.set(false);
    }
    // A change that recorded nothing, for example because no pack was loaded, isn't the newest
    // group. `last` then keeps the earlier step, which can still be undone.
    if (editor.history.lastGroup() === step) this.last.set(step);
  }
}
