import { computed, inject, Injectable, signal } from '@angular/core';
import { type EditorPolicy, photoPrintPolicy, simplePolicy } from '#web/canvas/policy';
import { missingPhotos, shortList } from '#web/canvas/project/missing-photos';
import type { OpenProject } from '#web/canvas/project/open-project';
import { unfinished } from '#web/document/order-check';
import type { PhotoRecord } from '#web/document/photo-record';
import { joinAlbums } from '#web/document/prints/formats';
import { isCountedByPrint } from '#web/document/prints/prints';
import { getEditorType } from '#web/document/product-rules';
import { openPlace } from '#web/editors/shared/layouts/layout-tools';
import type { OpenRequest } from '#web/editors/shared/opening';
import { dressInPack } from '#web/editors/shared/packs/wear-pack';
import { addToSide } from '#web/editors/shared/pages/box-photos';
import { mayOrderWithout } from '#web/editors/shared/photos/order-without';
import { addPrints } from '#web/editors/shared/photos/place-photo';
import { type Arrival, type PhotoTarget, ProjectSession } from '#web/editors/shared/project-session';
import { usualWays, type Ways } from '#web/editors/shared/ways';
import type { Pictures } from '#web/photos/pictures/pictures';
import { type Draft, photosToCome, withoutGaps } from '../assistant/draft';
import { addFormat } from '../copies/add-format';
import { printAs } from '../copies/print-as';
import { printPhotos } from '../pages/print-pages';
import { goOnWith } from '../start/begin';
import { Workspace } from '../workspace/workspace';
import { commands, menu } from './commands';

/** What the simple editor adds to the open project of a tab. */
@Injectable()
export class SimpleSession extends ProjectSession {
  readonly editorName = 'VIREO-LITE';
  override readonly ways: Ways = {
    ...usualWays,
    form: 'simple',
    isForGuests: false,
    drawsMonths: true,
    takesHeaps: true,
    alwaysLaysOut: true,
  };
  private readonly workspace = inject(Workspace);
  /** The last book that the program designed by itself. */
  readonly made = signal<Draft | undefined>(undefined);
  /** The same while the customer may still keep it or take it back: it is among the steps, and wasn't saved. */
  readonly draft = computed(() => {
    const isOpen = ({ step, savedBefore }: Draft) =>
      this.editor.history.before(step) && savedBefore === this.saves.savedAt();
    let made = this.made();
    while (made && !isOpen(made)) made = made.former;
    return made;
  });
  /** The customer keeps that book: it is saved as soon as its photos have arrived. */
  readonly isFinishing = signal(false);
  /** Photo prints have a page for each photo, and nothing else on it. */
  readonly hasPhotoPrints = (): boolean => getEditorType(this.product().preview) === 'PRINT';
  /** What its tab was opened for. */
  request?: OpenRequest;
  readonly commands = [
    ...commands,
    printAs(this.workspace.printFormats.value),
    addFormat(this.workspace.printFormats.value),
  ];
  readonly menu = menu;
  override readonly photoTarget: PhotoTarget = {
    name: computed(() => {
      if (isCountedByPrint(this.product())) return this.product().shortName;
      const place = openPlace(this);
      const label = place && this.labels()[place.project.pages.indexOf(place.page)];
      return label?.[place!.side] ?? label?.short ?? '';
    }),
    tooltip: 'lite.editor_left_panel.add_to_page',
    usedText: 'lite.editor_left_panel.item_filter_placed',
    add: (photos) => {
      if (this.hasPhotoPrints()) return printPhotos(this, photos);
      if (isCountedByPrint(this.product())) return addPrints(this, photos);
      const place = openPlace(this);
      if (place) addToSide(this, photos, { pageId: place.page.id, side: place.side });
    },
  };
  /** This editor doesn't judge what is on the pages: whoever wants to look closer has the other one. */
  override readonly issues = computed(() => unfinished(this.editor.project(), this.context()));

  protected policy(): EditorPolicy {
    // It is asked for before this session's own fields are there.
    return photoPrintPolicy(simplePolicy, () => this.hasPhotoPrints());
  }

  /** The shop keeps the format of a print with its album, not with its pages. */
  override async whole(opened: OpenProject): Promise<OpenProject | undefined> {
    const { project, context } = opened;
    if (getEditorType(context.product.preview) !== 'PRINT') return opened;
    const joined = joinAlbums(opened);
    return { ...opened, project: { ...joined, packageIds: project.packageIds ?? joined.packageIds } };
  }

  /** A new book waits for its photos, however it is saved. */
  override maySave(isQuiet = false): boolean {
    const { waiting, failed } = photosToCome(this);
    const isReady = !this.draft() || !(waiting.length + failed.length);
    if (!isReady && !isQuiet) this.isFinishing.set(true);
    return isReady;
  }

  /** Photos that would be paid for and not printed are told by their names. */
  override async mayOrder(): Promise<boolean> {
    const { editor, photos } = this;
    const missing = missingPhotos(editor.project(), photos);
    if (!missing.length) return super.mayOrder();
    const canRetry = photos.photos().some(({ upload }) => upload === 'failed');
    const values = { value1: shortList(missing.map(({ name }) => name)) };
    return (await mayOrderWithout(this, { text: 'toaster.photos_missing', values, canRetry })) && super.mayOrder();
  }

  override photosCame(arrival: Arrival): Promise<void> {
    return goOnWith(this, arrival);
  }

  override photosLost(lost: readonly PhotoRecord[]): void {
    withoutGaps(this, lost);
    const draft = this.draft();
    if (draft) void import('../assistant/run').then(({ designWithoutGaps }) => designWithoutGaps(this, draft));
  }

  override dressPages(pageIds: readonly string[], step: object): Promise<void> {
    return dressInPack(this, pageIds, step);
  }

  protected override picturesOfPages(): Pictures {
    return inject(Workspace).pictures;
  }

  /** The other tabs stay. */
  override async leave(): Promise<void> {
    this.workspace.close(this.request?.albumCode ?? this.albumCode());
    if (!this.workspace.tabs().length) await super.leave();
  }

  override async goOnWithCopy(albumCode: string): Promise<void> {
    const { productCode } = this.product();
    this.workspace.close(this.albumCode());
    this.workspace.show({ productCode, albumCode });
  }
}
