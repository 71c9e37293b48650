import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { zoomOf } from '#web/document/placement/placement';
import { productKind } from '#web/document/product-traits';
import { isContentLocked, type Photo, SPINE_TEXT } from '#web/document/project';
import { isPrinted } from '#web/document/texts/is-printed';
import { CommandButton } from '#web/editors/shared/commands/command-button';
import { canUse, selectedKind, selectedObjects, type Tool } from '#web/editors/shared/objects/rights';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import { selectedPhoto, zoomLimit, zoomPicture } from '#web/editors/shared/photos/photo-tools';
import { exchangePhotos } from '#web/editors/shared/photos/place-photo';
import { ProjectSession } from '#web/editors/shared/project-session';
import { ColourChoice } from '#web/editors/shared/texts/colours/colour-choice';
import { FontFamilyTool } from '#web/editors/shared/texts/font-family-tool';
import { FontSizeTool } from '#web/editors/shared/texts/font-size-tool';
import { alignIcons } from '#web/editors/shared/texts/text-commands';
import { alignText, selectedTexts } from '#web/editors/shared/texts/text-tools';
import { addCaption } from '../texts/add-role';
import { shareText } from '../texts/share-text';
import { BorderMenu } from './border-menu';

/** Zoom change per click. */
const ZOOM_STEP = 0.05;

const nextAlignment = { center: 'right', right: 'left', left: 'center' } as const;

/** The toolbar above the page for the selected photo or text. */
@Component({
  selector: 'app-object-bar',
  imports: [
    BorderMenu,
    ColourChoice,
    CommandButton,
    FontFamilyTool,
    FontSizeTool,
    IconButton,
    Icon,
    NgbDropdownModule,
    TranslatePipe,
  ],
  templateUrl: './object-bar.html',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectBar {
  protected readonly session = inject(ProjectSession);
  private readonly packs = inject(PackStore);
  protected readonly kind = computed(() => selectedKind(selectedObjects(this.session)));
  protected readonly letterCommands = ['capitals', 'bold', 'italic'] as const;
  protected readonly may = (tool: Tool): boolean => canUse(this.session, tool);
  /** Colors of the project's pack. */
  protected readonly designColours = computed(() => this.packs.pack.value()?.colours.map(({ fill }) => fill));
  protected readonly photo = computed(() => selectedPhoto(this.session));
  protected readonly text = computed(() => selectedTexts(this.session)[0]);
  protected readonly alignment = computed(() => {
    const way = this.text()?.textAlign;
    return way === 'center' || way === 'right' ? way : 'left';
  });
  protected readonly alignIcon = computed(() => alignIcons[this.alignment()]);
  protected readonly isWritten = computed(() => {
    const text = this.text();
    return !!text && text.name !== SPINE_TEXT && isPrinted(text) && this.session.editor.project().pages.length > 1;
  });
  /** Retro prints have a single photo, which can't get a caption, be layered or be swapped. */
  protected readonly isFree = computed(() => productKind(this.session.product().preview) !== 'RETRO');
  /** The holder whose photo the customer wants to swap, and the page on which swapping started. */
  protected readonly waiting = signal<{ readonly id: string; readonly pageId: string } | undefined>(undefined);

  constructor() {
    effect(() => {
      const [waiting, [other], pageId] = [this.waiting(), selectedObjects(this.session), this.session.view.page()];
      if (!waiting || waiting.id === other?.elementId) return;
      // The selection is empty while the customer goes to another page to choose the second photo.
      if (!other && pageId !== waiting.pageId) return;
      // Any other selection ends the swap, even if no photo was selected.
      this.waiting.set(undefined);
      // Dragging something over a photo selects it as well, but must not swap it.
      if (other?.elementType !== 'image' || this.session.view.aimedPage()) return;
      if (isContentLocked(other)) return this.session.toasts.info('toaster.toast_object_content_locked');
      // Looks up the holder again, because its photo may have changed in the meantime.
      const objects = untracked(this.session.editor.project).pages.flatMap((page) => page.objects);
      const one = objects.find(
        (object): object is Photo => object.elementId === waiting.id && object.elementType === 'image',
      );
      if (one) exchangePhotos(this.session, one, other);
    });
  }

  protected zoom(step: 1 | -1): void {
    const photo = this.photo();
    if (!photo) return;
    const zoom = Math.min(Math.max(1, zoomOf(photo) + step * ZOOM_STEP), zoomLimit(this.session, photo));
    zoomPicture(this.session, zoom, {});
  }

  protected swap(): void {
    const { view, toasts } = this.session;
    const photo = this.photo();
    if (!photo) return;
    if (isContentLocked(photo)) return toasts.info('toaster.toast_object_content_locked');
    this.waiting.set(this.waiting() ? undefined : { id: photo.elementId, pageId: view.page() });
    if (this.waiting()) toasts.info('se.toolbar.swap_hint');
  }

  protected readonly caption = (): void => addCaption(this.session, this.packs.pack.value());
  protected readonly share = (): Promise<void> => shareText(this.session, this.packs.pack.value());
  protected readonly align = (): Promise<void> => alignText(this.session, nextAlignment[this.alignment()]);
}
