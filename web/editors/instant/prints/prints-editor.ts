/*
 * Opens the photo print project that the address names, shows the prints of one format at a time,
 * and turns choices and drops into changes of that project. The visible format comes from
 * `PrintFormats`; papers, sizes, copies and price differences are computed from it, so they follow
 * when another tab is shown. Address and project are tied in both directions: one effect opens
 * what the address names, another writes the codes of the open project back. Dropped files and
 * photos picked in the library go through `NewPrints`, while tiles dragged onto the prints are
 * added directly.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  resource,
  signal,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PriceService } from '#web/api/price-service';
import { FormerPrice } from '#web/core/controls/former-price';
import { Icon } from '#web/core/controls/icon';
import { type HoldsWork, STAYS_OPEN, warnBeforeUnload } from '#web/core/leaving';
import { printCount } from '#web/document/changes';
import { optionOf } from '#web/document/product-rules';
import { CommandKeys } from '#web/editors/shared/commands/keys';
import { editorProviders } from '#web/editors/shared/editor-providers';
import { Opening } from '#web/editors/shared/opening';
import { beginWithGiven } from '#web/editors/shared/photos/after-arrival';
import { draggedTile, isTile } from '#web/editors/shared/photos/dragging';
import { DayPanel } from '#web/editors/shared/photos/panel/day-panel';
import { PhotoIntake } from '#web/editors/shared/photos/photo-intake';
import { ProjectLibrary } from '#web/editors/shared/photos/project-library';
import { ProjectPhotos } from '#web/editors/shared/photos/project-photos';
import { setCopies } from '#web/editors/shared/prints/copies';
import { ProjectSession } from '#web/editors/shared/project-session';
import { autosaveProject } from '#web/editors/shared/save-by-itself';
import { mayLeave } from '#web/editors/shared/saving';
import { bindWindowTitle } from '#web/editors/shared/window-title';
import { DropHere } from '#web/photos/intake/drop-here';
import { FileDrop } from '#web/photos/intake/file-drop';
import { PhotoGrid } from '#web/photos/library/photo-grid';
import { InstantBar } from '../instant-bar';
import { FormatTabs } from './format-tabs';
import { NewPrints } from './new-prints';
import { place, PrintCard } from './print-card';
import { PrintFormats } from './print-formats';
import { printPrices } from './print-prices';
import { addPhotos, changeFormat, setPaper } from './print-tools';
import { prints } from './prints';

/** The editor for photo prints. Shows how each photo will be trimmed, with a tab for each format. */
@Component({
  selector: 'app-prints-editor',
  imports: [
    FormerPrice,
    DropHere,
    CommandKeys,
    DayPanel,
    FileDrop,
    FormatTabs,
    InstantBar,
    Icon,
    PhotoGrid,
    PrintCard,
    TranslatePipe,
  ],
  providers: [editorProviders(prints), PrintFormats, NewPrints],
  templateUrl: './prints-editor.html',
  styleUrl: './prints-editor.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrintsEditor implements HoldsWork {
  /** Album code of the first format. `productId` is its product code. */
  readonly projectId = input.required<string>();
  readonly productId = input.required<string>();
  readonly sessionId = input<string>();
  /**
   * Read only while a project is being opened. A later change of this input alone opens nothing,
   * because the first effect tracks just the album and product codes.
   */
  readonly paperCode = input<string>();

  protected readonly session = inject(ProjectSession);
  private readonly opening = inject(Opening);
  protected readonly formats = inject(PrintFormats);
  private readonly newPrints = inject(NewPrints);
  private readonly photos = inject(ProjectPhotos);
  private readonly intake = inject(PhotoIntake);
  private readonly library = inject(ProjectLibrary);
  protected readonly prices = inject(PriceService);
  /**
   * Fields are initialised from top to bottom, so `session` has to stay above this line.
   */
  protected readonly cost = printPrices(this.session);
  /** On a phone the photos panel would cover the prints. */
  protected readonly hasPanel = signal(innerWidth >= 700);
  protected readonly ratio = place.width / place.height;

  /**
   * Counts the prints themselves and not their copies: two prints with a quantity of 5 each give
   * 2.
   */
  protected readonly groups = computed(() => [{ id: 'prints', count: this.formats.prints().length }]);
  protected readonly papers = computed(() => {
    const papers = this.formats.shown()?.product.papers ?? [];
    // Leaves one entry for each code. If a code occurs twice, the Map keeps the position of the
    // first entry and the data of the last.
    return [...new Map(papers.map((paper) => [paper.code, paper])).values()];
  });
  protected readonly paper = computed(() => {
    const format = this.formats.shown();
    return format && optionOf(format.product.papers, format.paper)?.code;
  });
  /** What each paper costs more or less than the chosen one, by its code. */
  protected readonly differences = resource({
    // Undefined keeps the loader from running, so no prices are requested while no format is
    // visible or there are fewer than two papers to compare. The signals read here decide when to
    // ask again: another format, number of prints or paper.
    params: () => {
      const format = this.formats.shown();
      // At least 1, so that a format without prints still shows the differences for a single
      // print.
      const pages = Math.max(1, printCount({ pages: this.formats.prints() }));
      return format && this.papers().length > 1
        ? { productCode: format.productCode, choice: { pages, isByPrint: true, paperCode: this.paper() } }
        : undefined;
    },
    loader: async ({ params: { productCode, choice } }) => {
      // Prices are matched to papers by position, so `options` must keep the order of `codes`. The
      // codes are read once, before the wait, so a change of format during the request can't pair
      // them with the wrong prices.
      const codes = this.papers().map(({ code }) => code);
      const options = codes.map((paperCode) => ({ paperCode }));
      const differences = await this.prices.optionDifferences(productCode, choice, options);
      return new Map(differences.map((price, index) => [codes[index]!, price]));
    },
  });
  /** The formats to which the visible one can be changed. */
  protected readonly sizes = computed(() => {
    const shown = this.formats.shown()?.productCode;
    const open = new Set(this.formats.all().map(({ productCode }) => productCode));
    // A format that already has its own tab can't be chosen again, but the visible one stays in
    // the list so that the field can show it. With tabs A and B, A visible, and A, B and C
    // offered, this gives A and C.
    return this.formats.offered().filter(({ productCode }) => productCode === shown || !open.has(productCode));
  });
  /** The number of copies. Undefined if it isn't the same for all prints. */
  protected readonly copies = computed(() => {
    // The Set holds each different quantity once: 2, 2 and 2 leave `others` empty and give 2,
    // while 1 and 3 give undefined. A print without a quantity counts as 1. Without prints,
    // `first` is undefined too.
    const [first, ...others] = new Set(this.formats.prints().map(({ quantity = 1 }) => quantity));
    return others.length ? undefined : first;
  });
  /**
   * Offers 1 to 10. A larger common number is appended so that the field has an entry for it: 25
   * copies give 1 to 10 and 25.
   */
  protected readonly numbers = computed(() => {
    const copies = this.copies();
    const usual = Array.from({ length: 10 }, (_, index) => index + 1);
    return copies && copies > 10 ? [...usual, copies] : usual;
  });

  constructor() {
    const { session } = this;
    effect(() => {
      // Only the two inputs are tracked. The session's album code has to be read inside
      // `untracked`, or a new code in the session would run this effect while the address is still
      // the old one, and open the old album again.
      const [albumCode, productCode] = [this.projectId(), this.productId()];
      // `follow` also changes the address, when the project is already open.
      untracked(() => albumCode !== session.albumCode() && void this.open(productCode, albumCode));
    });
    effect(() => {
      const [albumCode, { productCode }] = [session.albumCode(), session.product()];
      // Before the project is open, the session's codes must not reach the address. `follow` reads
      // the inputs untracked, so a new address alone doesn't navigate back to the project that is
      // still open.
      if (session.state() === 'open') untracked(() => void this.follow(albumCode, productCode));
    });
    // This editor has no large page to wait for.
    effect(() => {
      if (session.state() === 'open') session.view.hasShown.set(true);
    });
    autosaveProject(session);
    bindWindowTitle(session.projectName);
    warnBeforeUnload(() => session.unsaved());
  }

  private async open(productCode: string, albumCode: string): Promise<void> {
    const { formats, library, session } = this;
    const choice = { paper: this.paperCode() };
    await this.opening.open({ productCode, albumCode, sessionCode: this.sessionId(), choice });
    // Opening can end without an open project, and all that follows reads the project.
    if (session.state() !== 'open') return;
    // The format that has this album code wins over the product in the address, which may differ
    // from it. The product in the address is only the fallback.
    formats.show(formats.all().find(({ projectId }) => projectId === albumCode)?.productCode ?? productCode);
    // Started here but not awaited, so that the library can open at once. Only the start with
    // photos that are already in the project waits for it.
    const offered = formats.loadOffered();
    const { photos: known, pages } = session.editor.project();
    if (pages.length || !session.saves.isNew) return;
    if (!known.length) return library.pick();
    await offered;
    await beginWithGiven(session);
  }

  /**
   * Keeps the address in step with the open project. Removes the session ID, so that sharing the address doesn't share
   * the customer's session.
   */
  private async follow(albumCode: string, productId: string): Promise<void> {
    // Ends the cycle of address and project once both agree. A session ID that is still in the
    // address is reason enough to navigate, even if both codes match.
    if (albumCode === this.projectId() && productId === this.productId() && !this.sessionId()) return;
    // Merging keeps the other query parameters, and null removes the session ID. Replacing the
    // entry in the history keeps the back button from returning to the address that still had it.
    await this.session.router.navigate(['/lite', albumCode], {
      queryParams: { productId, sessionId: null },
      queryParamsHandling: 'merge',
      replaceUrl: true,
      info: STAYS_OPEN,
    });
  }

  canDeactivate(): Promise<boolean> {
    return mayLeave(this.session);
  }

  /**
   * In this member and the next two, the bare names `setPaper`, `changeFormat` and `setCopies`
   * mean the imported functions. With `this.` they would call themselves.
   */
  protected readonly setPaper = (paper: string): void => setPaper(this.session, paper);
  protected async changeFormat(field: HTMLSelectElement): Promise<void> {
    await changeFormat(this.session, field.value);
    // Resets the field, in case the format didn't change.
    field.value = this.formats.shown()?.productCode ?? '';
  }

  protected async setCopies(field: HTMLSelectElement): Promise<void> {
    const { formats, session } = this;
    // If the change isn't made, the field goes back to the common number, or to an empty value if
    // the prints differ.
    if (!(await setCopies(session, formats.prints(), Number(field.value), formats.shown()?.product)))
      field.value = String(this.copies() ?? '');
  }

  /** Prints all files that are dropped on the prints. */
  protected take(files: readonly File[]): Promise<void> {
    return this.newPrints.printing(() => this.intake.take(files));
  }

  /** Prints the photos that the customer ticks in the library. Offered while a format has no prints. */
  protected readonly pick = (): Promise<void> => this.newPrints.printing(() => this.library.pick());

  protected over(event: DragEvent): void {
    // The browser allows a drop only where the drag over it was cancelled. Drags that aren't tiles
    // are left to other handlers.
    if (isTile(event)) event.preventDefault();
  }

  protected dropped(event: DragEvent): void {
    const tile = draggedTile(event);
    const photo = tile?.kind === 'image' && this.session.photos.photo(tile.id);
    // Tiles of another kind and photos that the session doesn't know end here, with the event left
    // as it was.
    if (!photo) return;
    event.preventDefault();
    void addPhotos(this.session, this.photos.withTicked(photo));
  }
}
