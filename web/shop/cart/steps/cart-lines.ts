/*
 * Turns the cart's lines into view rows and carries out what the customer does with them:
 * renaming, changing the quantity, editing, removing. Rows are computed from the cart store and
 * from the list of the customer's projects, which loads once for signed-in customers and decides
 * what may be renamed or edited. Changes go through the cart store, and form fields are then set
 * to what the store holds. Opening an editor takes the longest path, as it may copy an ordered
 * project and replace it in the cart first.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { madeWith } from '#web/account/orders/order-records';
import { prepareProject } from '#web/account/projects/project-records';
import { DataService } from '#web/api/data-service';
import { productOptions } from '#web/api/options';
import { PriceService } from '#web/api/price-service';
import type { CartItem } from '#web/api/records/cart';
import type { ProjectListEntry } from '#web/api/records/projects';
import { UserSessionService } from '#web/api/session/user-session-service';
import { hasEditor, latestProjects, currentProduct, themeOf } from '#web/api/stored-projects';
import { ASK } from '#web/core/ask';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { wholeNumber } from '#web/core/controls/whole-number';
import { DOORS } from '#web/core/doors';
import { Toasts } from '#web/core/toasts';
import { shownPages } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import { ProjectPicture } from '#web/photos/pictures/project-picture';
import { editors } from '#web/shop/catalogue/editors/editor-choice';
import { CartStore } from '../cart-store';
import {
  type CartLine,
  hasQuantity,
  isAvailable,
  isCountedByPrint,
  isUndecided,
  type OptionGroup,
  optionGroups,
  packagesOf,
  projectTitle,
} from '../model/cart-line';
import { piecePrice } from '../model/line-price';
import { lineProblem } from '../model/line-problem';
import { DeliveryBadge } from './delivery-badge';
import { linePicture } from './line-picture';
import { LinePriceView } from './line-price-view';

/** Texts for removing a line. Single-page products have their own. */
const removalWords = {
  inPage: {
    title: 'web.mycart_del_inpage_project_confirm_popup_title',
    text: 'web.mycart_del_inpage_project_confirm_popup_msg',
    keep: 'web.mycart_del_inpage_project_confirm_popup_cancel',
    remove: 'web.mycart_del_inpage_project_confirm_popup_ok',
  },
  other: {
    title: 'web.mycart_del_confirm_popup_title',
    text: 'web.mycart_del_confirm_popup_subtitle',
    keep: 'web.mycart_del_confirm_popup_cta_no',
    remove: 'web.mycart_del_confirm_popup_cta_yes',
  },
} as const;

/** The lines of the cart with everything that can still be changed about them. */
@Component({
  selector: 'app-cart-lines',
  imports: [DeliveryBadge, IconButton, Icon, LinePriceView, NgbDropdownModule, ProjectPicture, TranslatePipe],
  templateUrl: './cart-lines.html',
  styleUrl: './cart-lines.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartLines {
  protected readonly cart = inject(CartStore);
  private readonly prices = inject(PriceService);
  private readonly ask = inject(ASK);
  private readonly doors = inject(DOORS);
  private readonly shop = inject(DataService);
  private readonly toasts = inject(Toasts);
  /** Whether the program has an editor for prints. */
  private readonly hasPrintEditor = inject(Router).config.some(({ path }) =>
    path?.startsWith(editors.insta_editor.word),
  );
  protected readonly productOptions = productOptions;
  /** Id of the line that is being renamed. */
  protected readonly renamed = signal<number | null>(null);

  /** Id of the line whose editor is being opened. */
  protected readonly opened = signal<number | null>(null);
  /** The customer's latest projects, by album code. */
  private readonly projects = signal<ReadonlyMap<string, ProjectListEntry>>(new Map());

  /**
   * Loading starts while the fields are initialised and reads `shop` at once, so this field has to
   * stay below it. For guests it is undefined, and awaiting it in `editable` simply continues.
   */
  private readonly known = inject(UserSessionService).isSignedIn() ? this.loadProjects() : undefined;

  private async loadProjects(): Promise<void> {
    const projects = await latestProjects(this.shop);
    this.projects.set(new Map(projects.map((project) => [project.albumCode, project])));
  }

  /**
   * Runs again when the cart changes and once more when the projects have arrived, so permissions
   * may appear later than the line itself.
   */
  protected readonly lines = computed(() =>
    this.cart.newestFirst().map((line) => {
      const { item, product, prices } = line;
      // Undefined while the list is loading, for guests and for projects that aren't in it.
      // `allowed` is then undefined too, and the checks below set no limit on renaming or editing.
      const project = this.projects().get(item.albumCode);
      // Not everybody that a project is shared with may change it.
      const allowed = project && prepareProject(project, 'shared').actions;
      const isPrints = isCountedByPrint(line);
      // If the project has no title, the product's text moves up to `name` and `productName` stays
      // empty, so that the product isn't named twice.
      const title = projectTitle(line);
      // With a quantity of 1 the piece price would only repeat the line's price. A quantity of 3
      // gets one, provided that the line can be ordered and nothing is left to decide.
      const hasEach = Number(item.quantity) > 1 && isAvailable(line) && !isUndecided(line);
      const each = hasEach ? piecePrice(line) : undefined;
      return {
        line,
        item,
        picture: linePicture(line, this.cart.settings().loaded),
        madeWith: madeWith(item.appVersion),
        name: title || (product?.online_text ?? ''),
        productName: title && product?.online_text,
        canRename:
          !!item.projectName && !isPrints && product?.isRenderable === 'Yes' && (!allowed || allowed.has('rename')),
        pages: shownPages(Number(item.pageCount), product?.preview ?? ''),
        photos: isPrints ? 0 : Number(item.totalImages),
        options: optionGroups(line),
        problem: lineProblem(line),
        isAvailable: isAvailable(line),
        canEdit:
          product?.isRenderable === 'Yes' &&
          hasEditor(item) &&
          isAvailable(line) &&
          (!isPrints || this.hasPrintEditor) &&
          (!allowed || allowed.has('edit')),
        material: prices.material_title,
        canOptimise: product?.isRenderable === 'Yes',
        isOptimised: item.isOptimize !== 'No',
        perPiece: each === undefined ? '' : this.prices.formatPrice(each),
        hasQuantity: hasQuantity(line),
        isPrints,
        packages: packagesOf(line),
      };
    }),
  );

  /**
   * Surrounding spaces are dropped, and an empty or unchanged name doesn't reach the cart. The
   * input closes after the cart has answered, whether or not the name was sent.
   */
  protected async rename(line: CartLine, name: string): Promise<void> {
    const tidy = name.trim();
    if (tidy && tidy !== line.item.projectName) await this.cart.rename(line, tidy);
    this.renamed.set(null);
  }

  /** Resets the checkbox to the value that the shop has accepted. */
  protected async optimise(line: CartLine, box: HTMLInputElement): Promise<void> {
    await this.cart.setOptimised(line, box.checked);
    box.checked = this.itemNow(line).isOptimize !== 'No';
  }

  protected async setQuantity(line: CartLine, field: HTMLInputElement | HTMLSelectElement): Promise<void> {
    // Afterwards the field shows the quantity in the cart, so a value that wasn't accepted
    // disappears. Without the next line, the field would keep what was typed, since the same
    // stored quantity gives Angular nothing to update.
    await this.cart.setQuantity(line, wholeNumber(field.value));
    field.value = String(this.itemNow(line).quantity);
  }

  /**
   * Opens the line's project in its editor. If the project was ordered before, a copy replaces it in the cart, so that
   * changes apply to the new order.
   */
  protected async edit(line: CartLine): Promise<void> {
    // One editor opens at a time. The id is set before the first await, so a second click already
    // finds it and ends here.
    if (this.opened() !== null) return;
    this.opened.set(line.item.id);
    try {
      await this.cart.areChangesAccepted();
      // The line is looked up after the wait, because the one from the template may be older than
      // the cart by now.
      const [item, { product }] = [this.itemNow(line), line];
      const albumCode = await this.editable(item);
      if (!albumCode) return;
      // The theme is found under the code of the line, not under that of a copy, which the loaded
      // list doesn't contain.
      const themeId = themeOf(this.projects().get(item.albumCode)?.themeInfo.themeCode);
      await this.doors.openEditor({
        productCode: currentProduct(item),
        albumCode,
        appVersion: item.appVersion,
        preview: product?.preview,
        themeId,
      });
    } finally {
      // Also reached after the early return and after an error, so that the lines don't stay
      // blocked.
      this.opened.set(null);
    }
  }

  /**
   * Returns the code of the album to open, or undefined if the editor must stay closed. Waits for
   * the project list first, since an ordered project would otherwise look unknown and be opened
   * without a copy.
   */
  private async editable(item: CartItem): Promise<string | undefined> {
    await this.known;
    const project = this.projects().get(item.albumCode) ?? (await this.projectWith(item));
    if (project?.ordered !== 'Yes') return item.albumCode;
    const { copyStored } = await import('#web/projects/copy-stored');
    // For a further format of prints, the project found has a different code than the line. The
    // copy then starts from the listed project, so that its formats are copied together.
    const source = project.albumCode === item.albumCode ? item : project;
    const copy = await copyStored(this.shop, source, { projectName: source.projectName }, this.toasts);
    if (copy.problem === undefined) {
      // Suppose the line has album B and the listed project is A. If the copies map A to C and B
      // to D, the editor gets D, the counterpart of the line; without an entry for B, it gets the
      // copy's main code.
      const albumCode = copy.albums.get(item.albumCode) ?? copy.albumCode;
      // Without the replacement in the cart, changes would go to a copy that nobody orders, so the
      // editor isn't opened.
      return (await this.cart.replace(item, copy.albums)) ? albumCode : undefined;
    }
    this.toasts.error(copy.problem);
    return undefined;
  }

  /** The project of prints to which a further format belongs. The customer's list has only the first format. */
  private async projectWith({ albumCode }: CartItem): Promise<ProjectListEntry | undefined> {
    // A failed request counts as having no related formats. Otherwise the first related code that
    // is in the loaded list decides.
    const reply = await this.shop.getMyProjectDetail({ albumCode, onlyAlbumMaster: 'Yes' });
    const formats = (reply.success && reply.data?.relatedAlbumID) || [];
    return formats.map(({ AlbumId }) => this.projects().get(AlbumId)).find(Boolean);
  }

  /**
   * Finds the present state of a line by its id. If the line has left the cart meanwhile, the
   * state known to the caller is used.
   */
  private itemNow(line: CartLine): CartItem {
    return this.cart.lines().find(({ item }) => item.id === line.item.id)?.item ?? line.item;
  }

  /**
   * Needs a group with a chosen option, which the template has to ensure before it offers the
   * explanation.
   */
  protected async explain({ kind, chosen }: OptionGroup): Promise<void> {
    const ok = kind === 'cover' ? 'web.cart_cover_info_ok' : 'web.cart_paper_info_ok';
    await this.ask({ title: chosen!.name, text: chosen!.description, buttons: [{ answer: 'ok', text: ok }] });
  }

  protected async remove(line: CartLine): Promise<void> {
    const isInPage = productKind(line.product?.preview ?? '') === 'INPAGE';
    const words = isInPage ? removalWords.inPage : removalWords.other;
    const answer = await this.ask({
      title: words.title,
      text: words.text,
      size: 'sm',
      buttons: [
        { answer: 'keep', text: words.keep },
        { answer: 'remove', text: words.remove, isDanger: true },
      ],
    });
    // An answer other than `remove` leaves the line in the cart, and so does a dialog that ends
    // without one.
    if (answer === 'remove') await this.cart.remove(line);
  }
}
