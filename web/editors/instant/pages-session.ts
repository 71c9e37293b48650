/*
 * Decides for products with pages where photos go and whether the project may be ordered. Arriving
 * photos either fill an empty product, by automatic design or as retro prints, or are handled as
 * later photos once the project has content. Photos added from the side panel take the same first
 * path if all of them are added to an empty project, and are otherwise spread over the pages. Most
 * decisions branch on the editor type, with RETRO and INPAGE as the special cases.
 */
import { computed, Injectable, signal } from '@angular/core';
import { isEmptyPage } from '#web/document/layout/automatic/one-for-each';
import { addAmongPages } from '#web/document/layout/automatic/among-pages';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Look } from '#web/document/placement/looks';
import { getEditorType } from '#web/document/product-rules';
import { isEmptyHolder } from '#web/document/project';
import { autoDesign, isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { autoFillImages, canFillEmpty } from '#web/editors/shared/auto-design/fill-in-order';
import { offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import { openPlace } from '#web/editors/shared/layouts/layout-tools';
import { dressInPack } from '#web/editors/shared/packs/wear-pack';
import { dropOnSide, moving } from '#web/editors/shared/pages/box-photos';
import { showChanged } from '#web/editors/shared/pages/page-commands';
import { PanelPlace } from '#web/editors/shared/panel';
import { mayReplace } from '#web/editors/shared/photos/borders';
import type { Arrival, PhotoTarget } from '#web/editors/shared/project-session';
import { InstantSession, instantWays } from './instant-session';
import { commands, menu } from './page/commands';
import { panels } from './panels';
import { addPrints, canAddPrints, hasAllPrints } from './retro/prints-of-one';
import { mayPlaceNewPhotos } from './start/new-photos';
import { askForStart } from './start/start-dialog';

/** The open project of a product with pages: its photos come first, and its pages fill themselves. */
@Injectable()
export class PagesSession extends InstantSession {
  override readonly commands = commands;
  override readonly menu = menu;
  override readonly photoTarget: PhotoTarget = {
    name: signal('').asReadonly(),
    tooltip: 'se.side_panel.add_all_photos_tooltip_text',
    usedText: 'resources.show_used_tooltip',
    // For retro products each addition makes prints. Otherwise, adding all photos to an empty
    // project counts as the first arrival and starts the automatic design, whereas a part of them
    // is simply placed.
    add: (photos) => {
      const isAll = photos.length === this.editor.project().photos.length;
      if (this.isRetro()) void addPrints(this, photos);
      else if (isAll && !isProjectNotEmpty(this)) void this.photosCame();
      else this.placePhotos(photos);
    },
  };
  /** The panel beside the page. */
  readonly panels = computed(() => panels.filter(({ applies }) => applies?.(this) ?? true));
  /**
   * Must be declared after panels, because fields are initialised in order and the dock receives
   * that signal.
   */
  readonly dock = new PanelPlace(this.panels);
  override readonly ways = {
    ...instantWays,
    drawsMonths: true,
    leastMembers: 2,
    printsAtOnce: false,
    countsPrints: false,
    alwaysLaysOut: true,
    laysOutExactly: true,
    writesBeside: true,
    meansOnlyPhoto: true,
    blursGround: true,
  };
  private readonly isRetro = computed(() => getEditorType(this.product().preview) === 'RETRO');

  /** One photo goes to the large page. Several go where the fewest lie, and the customer sees where. */
  private placePhotos(photos: readonly PhotoRecord[]): void {
    const { editor, page, view } = this;
    const [photo, more] = photos;
    // False or undefined unless the large page is open, exactly one photo was added and there is a
    // place open for it; then the photos are spread.
    const open = view() === 'page' && !more && openPlace(this);
    if (open) return void dropOnSide(this, { kind: 'image', id: photo!.Image }, { pageId: page(), side: open.side });
    // Taken before the change, since showChanged needs the earlier project to compare with.
    const before = editor.project();
    editor.change('add_image', (project) => addAmongPages(project, photos, moving(this), page()));
    showChanged(this, before);
  }

  /** The first photos fill the product. */
  override async photosCame({ chosen }: Pick<Arrival, 'chosen'> = { chosen: [] }): Promise<void> {
    // This check comes first, so a project with content is never redesigned by new photos.
    if (isProjectNotEmpty(this)) return this.laterPhotosCame(chosen);
    if (!this.isRetro()) return autoDesign(this);
    // Photos for which no record is found are dropped, so the count in the dialog covers those
    // that can be printed.
    const photos = this.editor.project().photos.flatMap((image) => this.photos.photo(image) ?? []);
    // With no photos the result is 0 and the dialog doesn't open. That ends the method just as a
    // dismissed dialog does, without a change of view.
    const start = photos.length && (await askForStart(this, 'retro', photos.length));
    if (!start) return;
    if (start.isFilled) await addPrints(this, photos);
    this.view.set('overview');
  }

  private async laterPhotosCame(chosen: readonly PhotoRecord[]): Promise<void> {
    // These products never reach the offer for later photos: empty places are filled if possible,
    // and otherwise nothing happens.
    if (getEditorType(this.product().preview) === 'INPAGE')
      return canFillEmpty(this) ? autoFillImages(this) : undefined;
    if (!this.isRetro()) return offerLaterPhotos(this, chosen);
    const uses = this.photos.uses();
    // Photos already in use are left out, so choosing them again doesn't print them twice. If none
    // remain, the user isn't asked.
    const photos = chosen.filter(({ Image }) => !uses.has(Image));
    if (photos.length && (await mayPlaceNewPhotos(this))) await addPrints(this, photos);
  }

  override dressPages(pageIds: readonly string[], step: object): Promise<void> {
    return dressInPack(this, pageIds, step);
  }

  /** Wall pictures and retro prints are printed with all their photos or not at all. */
  override async mayOrder(): Promise<boolean> {
    const { editor, product, ask } = this;
    const type = getEditorType(product().preview);
    if (type !== 'RETRO' && type !== 'INPAGE') return true;
    // The check for missing prints runs first, and the inherited one is skipped if it fails. Both
    // must pass before the steps shared with INPAGE.
    if (type === 'RETRO' && !((await hasAllPrints(this)) && (await super.mayOrder()))) return false;
    // A single empty holder on any page blocks the order. The dialog has just one answer, so its
    // result is ignored.
    if (editor.project().pages.some(({ objects }) => objects.some(isEmptyHolder))) {
      await ask({
        title: 'blank_page_checker.modal_title',
        text: 'blank_page_checker.modal_description',
        buttons: [{ answer: 'ok', text: 'blank_page_checker.modal_close' }],
      });
      return false;
    }
    const answer = await ask({
      title: 'se.modal.add_to_cart_confirmation_title',
      text: 'se.modal.add_to_cart_confirmation_discription_text',
      buttons: [
        { answer: 'no', text: 'se.modal.add_to_cart_confirmation_cancel_cta' },
        { answer: 'order', text: 'se.modal.add_to_cart_confirmation_ok_cta' },
      ],
    });
    // Any answer other than 'order', including a dialog closed without one, counts as a refusal.
    return answer === 'order';
  }

  override mayWear(look: Look): Promise<boolean> {
    return mayReplace(this, look);
  }

  /** A photo that is dropped on another one takes its place; a retro print may also become another print. */
  override addOrReplace(): Promise<'add' | 'replace' | undefined> {
    // Other products replace without asking.
    if (!this.isRetro()) return Promise.resolve('replace');
    // Full means that no print can be added and no page is empty. Then the choice of a new print
    // is left out and the text explains why.
    const isFull = !canAddPrints(this) && !this.editor.project().pages.some(isEmptyPage);
    return this.ask({
      title: 'se.modal.confirmation_image_replace_or_create_new_retro_title_text',
      text: isFull ? 'se.retro.drop_full_text' : 'se.retro.drop_text',
      values: { value1: this.pageCount() },
      buttons: [
        ...(isFull ? [] : [{ answer: 'add', text: 'se.retro.new_print_button' } as const]),
        { answer: 'replace', text: 'se.retro.replace_button' },
      ],
    });
  }
}
