import {
  afterRenderEffect,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  signal,
} from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { PagePicture } from '#web/canvas/page-picture';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { MenuAt, type MenuPlace } from '#web/core/controls/menu-at';
import { hasLeft } from '#web/core/has-left';
import type { SideOf } from '#web/document/layout/move-photos';
import { isOnSide, type PageSide, sidesOf } from '#web/document/layout/sides';
import { canMovePage } from '#web/document/pages/page-changes';
import { boundsOf } from '#web/document/placement/bounds';
import { hasHalves } from '#web/document/product-rules';
import { isFilled, type Page, type Photo } from '#web/document/project';
import { draggedTile, isTile, startDrag } from '../photos/dragging';
import { ProjectLibrary } from '../photos/project-library';
import { ProjectSession } from '../project-session';
import { dropOnSide, pickForSide, takeOffPage } from './box-photos';
import {
  askForPages,
  canAddPage,
  canDeletePage,
  deletePage,
  movePageTo,
  moves,
  openPage,
  showPage,
} from './page-commands';

interface Moved {
  readonly photo: Photo;
  readonly from: SideOf;
  readonly at: MenuPlace;
}

/**
 * Overview of all pages. Photos can be dragged to a side, from one side to another, and off the pages. A click opens a
 * page.
 */
@Component({
  selector: 'section[app-page-boxes]',
  imports: [Hint, IconButton, Icon, MenuAt, PagePicture, TranslatePipe],
  templateUrl: './page-boxes.html',
  styleUrl: './page-boxes.css',
  host: { class: 'page-boxes', '[class.singles]': '!boxes().at(-1)?.isSpread' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageBoxes {
  protected readonly session = inject(ProjectSession);
  private readonly texts = inject(TranslateService);
  private readonly library = inject(ProjectLibrary);
  /** Each side has a button to choose photos from the library, and pages can be moved. */
  readonly picks = input(false, { transform: booleanAttribute });
  /** Writes a text on the open side. If set, each side has a button for it. */
  readonly write = input<(session: ProjectSession) => unknown>();
  /** The half over which a photo is being dragged. */
  protected readonly aimed = signal<SideOf | undefined>(undefined);

  /** The photo for which the customer is choosing another page, and the position of the menu. */
  protected readonly moved = signal<Moved | undefined>(undefined);

  protected readonly boxes = computed(() => {
    const { session } = this;
    const { editor, product, labels } = session;
    const project = editor.project();
    const last = project.pages.length - 1;
    const mayGrow = canAddPage(session);
    return project.pages.map((page, index) => {
      const isSpread = hasHalves(page, product());
      const printed = sidesOf(project, page, product());
      const { short, ...names } = labels()[index]!;
      return {
        page,
        index,
        isSpread,
        sides: (isSpread ? (['left', 'right'] as const) : (['left'] as const)).map((side) => ({
          side,
          name:
            isSpread && !index
              ? this.sideName(side, 'cover')
              : (names[side] ?? (isSpread ? this.sideName(side, 'sheet') : short)),
          isPrinted: printed.includes(side),
        })),
        // No page can follow a side that is glued to the cover.
        mayGrow: mayGrow && index > 0 && (index < last || printed.includes('right')),
        mayGo: canDeletePage(session, index),
        mayMove: canMovePage(project, index, product()),
      };
    });
  });

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Keeps the open page in view, for example after the customer returns from it or adds photos to it.
    afterRenderEffect(() =>
      host.querySelector(`[data-page="${this.session.view.page()}"]`)?.scrollIntoView({ block: 'nearest' }),
    );
  }

  /** Name for the sides of a cover and for those that are glued to it, which have no page numbers. */
  private sideName(side: PageSide, what: 'cover' | 'sheet'): string {
    const isFront = (side === 'left') === (what === 'sheet');
    return String(this.texts.instant(`se.editor.${isFront ? 'front' : 'back'}_${what}`));
  }

  protected readonly photosOf = ({ objects }: Page): readonly Photo[] => objects.filter(isFilled);

  protected readonly nameOf = ({ currentImageName }: Photo): string =>
    this.session.photos.photo(currentImageName!)?.imageName ?? '';

  /** Position and size of a photo on its page, in per cent. */
  protected place(photo: Photo, { width, height }: Page): Record<'left' | 'top' | 'width' | 'height', string> {
    const box = boundsOf(photo);
    const across = (length: number) => `${(100 * length) / width}%`;
    const down = (length: number) => `${(100 * length) / height}%`;
    return { left: across(box.left), top: down(box.top), width: across(box.width), height: down(box.height) };
  }

  protected readonly isAimed = (pageId: string, side: PageSide): boolean =>
    this.aimed()?.pageId === pageId && this.aimed()?.side === side;

  protected take(event: DragEvent, photo: Photo, page: Page): void {
    startDrag(event, 'placed', photo.elementId);
    showInHand(event, boundsOf(photo), page);
  }

  protected over(event: DragEvent, box: { readonly page: Page; readonly isSpread: boolean }): void {
    if (!isTile(event)) return;
    event.preventDefault();
    const to = this.sideUnder(event, box);
    if (!this.isAimed(to.pageId, to.side)) this.aimed.set(to);
  }

  protected left(event: DragEvent): void {
    if (hasLeft(event)) this.aimed.set(undefined);
  }

  protected dropped(event: DragEvent, box: { readonly page: Page; readonly isSpread: boolean }): void {
    this.aimed.set(undefined);
    const tile = draggedTile(event);
    if (!tile || tile.kind === 'layout') return;
    event.preventDefault();
    void dropOnSide(this.session, tile, this.sideUnder(event, box));
  }

  private sideUnder(event: DragEvent, { page, isSpread }: { readonly page: Page; readonly isSpread: boolean }): SideOf {
    const { left, width } = (event.currentTarget as HTMLElement).getBoundingClientRect();
    return { pageId: page.id, side: isSpread && event.clientX >= left + width / 2 ? 'right' : 'left' };
  }

  protected open({ id }: Page, side: PageSide): void {
    openPage(this.session, id);
    this.session.view.side.set(side);
  }

  protected openPhoto(page: Page, photo: Photo): void {
    this.open(page, isOnSide(photo, page, 'right', this.session.product()) ? 'right' : 'left');
    this.session.editor.selection.set([photo.elementId]);
  }

  protected chooseSide(event: Event, photo: Photo, page: Page): void {
    event.stopPropagation();
    const { left, bottom } = (event.currentTarget as HTMLElement).getBoundingClientRect();
    const side = isOnSide(photo, page, 'right', this.session.product()) ? 'right' : 'left';
    this.moved.set({ photo, from: { pageId: page.id, side }, at: { left, top: bottom } });
  }

  /** All printed sides except the one on which the photo is now. */
  protected readonly sidesFor = ({ from }: Moved): readonly (SideOf & { readonly name: string })[] =>
    this.boxes().flatMap(({ page, sides }) =>
      sides
        .filter(({ side, isPrinted }) => isPrinted && (page.id !== from.pageId || side !== from.side))
        .map(({ side, name }) => ({ pageId: page.id, side, name })),
    );

  protected readonly moveTo = ({ elementId }: Photo, { pageId, side }: SideOf): Promise<void> =>
    dropOnSide(this.session, { kind: 'placed', id: elementId }, { pageId, side });

  protected async writeOn(pageId: string, side: PageSide): Promise<void> {
    const { session } = this;
    showPage(session, pageId);
    session.view.side.set(side);
    session.editor.selection.set([]);
    await this.write()!(session);
    // The overview doesn't show which objects are selected.
    session.editor.selection.set([]);
  }

  protected readonly pick = (pageId: string, side: PageSide): Promise<void> =>
    pickForSide(this.session, { pageId, side }, () => this.library.pickMore());

  protected readonly add = (index: number): Promise<boolean> => askForPages(this.session, index + 1);
  protected readonly ways = moves;
  protected readonly move = (index: number, by: 1 | -1): void => movePageTo(this.session, index, index + by);
  protected readonly remove = ({ id }: Page): Promise<void> => deletePage(this.session, id);

  protected readonly takeOff = ({ elementId }: Photo): Promise<void> => takeOffPage(this.session, elementId);
}

/** Shows the dragged photo as it looks on its page. */
function showInHand({ dataTransfer, currentTarget }: DragEvent, box: ReturnType<typeof boundsOf>, page: Page): void {
  const sheet = (currentTarget as HTMLElement).closest('.page-sheet')?.querySelector('canvas');
  if (!sheet || !dataTransfer) return;
  const scale = sheet.width / page.width;
  const picture = document.createElement('canvas');
  [picture.width, picture.height] = [box.width * scale, box.height * scale].map(Math.ceil) as [number, number];
  picture.getContext('2d')?.drawImage(sheet, -box.left * scale, -box.top * scale);
  picture.style.cssText = 'position: fixed; top: -100vh; width: 6.5rem';
  document.body.append(picture);
  dataTransfer.setDragImage(picture, 20, 20);
  // The browser copies the picture at the end of this event.
  setTimeout(() => picture.remove());
}
