/*
 * Lets the customer pick a design pack and then use its parts on the open page, on the selected
 * photos or everywhere. The signals derive what to show from the store's loaded pack, the open
 * part of the page and the selection, and the pack's lists are empty until it is loaded. The
 * actions pass changes on to the pack tools and the photo helpers, which change the project, and
 * the signals follow from there. Replacing a pack has a fixed order: load it, ask where needed,
 * then apply it to all pages.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { noAnswer } from '#web/core/no-answer';
import type { Pack, PackCard, PackMask, PackSticker } from '#web/document/designs/packs/read-pack';
import type { Resource } from '#web/document/designs/resources/read-resources';
import { photoLookOf, withMask, withoutLook } from '#web/document/placement/looks';
import { variantFile } from '#web/document/placement/shape-variants';
import type { Photo } from '#web/document/project';
import { LoadingNotice } from '../loading-notice';
import { SideChoice } from '../pages/side-choice';
import { changeLooks, mayReplace, replacedBy, selectedPhotos } from '../photos/borders';
import { startDrag } from '../photos/dragging';
import { ProjectSession } from '../project-session';
import { colourNames } from '../texts/colours/spoken-colours';
import { anchor, PackCards } from './pack-cards';
import { PackStore } from './pack-store';
import {
  groundEverywhere,
  groundsOf,
  openGround,
  putColour,
  putScreen,
  putSticker,
  applyPackToAll,
  withoutOldLooks,
} from './pack-tools';
import { ScreenTools } from './screen-tools';

/** Texts of the questions before all pages or photos are changed, by what is applied to them. */
const questions = {
  both: {
    title: 'apply_theme_pack_all_retro_title_text',
    text: 'apply_theme_pack_all_retro_body_text',
    no: 'apply_theme_pack_all_retro_cancel_button',
    yes: 'apply_theme_pack_all_retro_button',
  },
  colour: {
    title: 'background_apply_all_title_text',
    text: 'background_apply_all_text',
    no: 'background_apply_all_cancel_cta_txt',
    yes: 'background_apply_all_ok_cta_txt',
  },
  screen: {
    title: 'screen_list_apply_to_all_title_text',
    text: 'screen_list_apply_to_all_text',
    no: 'screen_list_apply_to_all_cancel_cta_txt',
    yes: 'screen_list_apply_to_all_ok_cta_txt',
  },
  mask: {
    title: 'mask_apply_all_title',
    text: 'mask_apply_all_text',
    no: 'mask_apply_all_cancel_cta_txt',
    yes: 'mask_apply_all_ok_cta_txt',
  },
} as const;

/** Panel with design packs. Once the project uses one, shows the colours, overlays, stickers and masks of this pack. */
@Component({
  selector: 'app-packs-panel',
  imports: [LoadingNotice, Hint, Icon, PackCards, ScreenTools, SideChoice, TranslatePipe],
  templateUrl: './packs-panel.html',
  styleUrl: './packs-panel.css',
  host: { class: 'ed-panel', role: 'complementary' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PacksPanel {
  protected readonly session = inject(ProjectSession);
  /**
   * The store has an isChoosing of its own, apart from the panel's. The list of cards sets it when
   * it is created, and the store does not load the offered packs before that.
   */
  protected readonly store = inject(PackStore);

  /** Shows all packs instead of the contents of one. */
  protected readonly isChoosing = linkedSignal(() => !this.store.code());
  /**
   * Code of the pack that is being loaded, asked about or applied. Empty means that another one
   * may be chosen.
   */
  protected readonly isBusy = signal('');
  protected readonly hasMore = computed(() => this.session.editor.project().pages.length > 1);

  /**
   * Undefined while no page is open; the signals below then work without a colour, an overlay or a
   * side.
   */
  private readonly ground = computed(() => openGround(this.session));
  protected readonly shown = computed(() => {
    const open = this.ground();
    return open ? groundsOf(open.page, open.ground) : {};
  });
  /** The overlays to choose from. For one side of a spread, leaves out those that were drawn for the other side. */
  protected readonly screens = computed(() => {
    const [side, worn] = [this.ground()?.ground, this.shown().screen?.currentImageName];
    // On the left side this is 'R', so overlays that suit 'L', 'S' or 'LR' stay. For a whole page
    // it is undefined, and the filter leaves nothing out.
    const other = side === 'left' ? 'R' : side === 'right' ? 'L' : undefined;
    // The overlay in use stays in the list even if it was drawn for the other side, so the
    // customer still finds it there.
    return this.store.pack.value()?.overlays.filter(({ suits, file }) => suits !== other || file === worn) ?? [];
  });
  protected readonly colourNames = colourNames(
    computed(() => this.store.pack.value()?.colours.map(({ fill }) => fill) ?? []),
  );
  /**
   * Taken from the first selected photo, which decides for the whole selection in putMask too.
   * Undefined if nothing is selected.
   */
  protected readonly mask = computed(() => selectedPhotos(this.session)[0]?.maskImage);
  /** Whether the selected photo has one of the pack's masks, and there are other photos to apply it to. */
  protected readonly maySpreadMask = computed(
    () =>
      this.session.photos.uses().size > 1 && !!this.store.pack.value()?.masks.some(({ file }) => file === this.mask()),
  );

  protected readonly picture = (name: string): string => this.session.pictures.address({ kind: 'ornament', name }, 200);

  protected readonly anchor = anchor;
  protected readonly squareOf = (file: string): string => variantFile(file, 'S');

  /**
   * Applies the pack of a card to the whole project. Nothing here closes the list afterwards:
   * isChoosing depends on the store's code and is worked out again when the project gets another
   * one.
   */
  protected async wear({ code }: PackCard): Promise<void> {
    if (this.isBusy()) return;
    const isWorn = code === this.store.code();
    // The project already has this pack, so its contents are shown again without a reload or a new
    // step.
    if (isWorn) return this.isChoosing.set(false);
    this.isBusy.set(code);
    try {
      const pack = await this.store.load(code);
      if (!pack) this.session.toasts.error(noAnswer());
      else if (await this.mayReplace(pack)) await applyPackToAll(this.session, pack);
    } finally {
      // Also runs if loading or applying throws. Otherwise the check at the top would ignore every
      // later choice.
      this.isBusy.set('');
    }
  }

  /**
   * Asks before a pack replaces another one. The first pack only needs a question if it takes something off the photos.
   */
  private async mayReplace(pack: Pack): Promise<boolean> {
    const project = this.session.editor.project();
    // Compares by identity, so withoutOldLooks has to return the same project object when it takes
    // nothing off. A fresh copy would bring up the question, with the text about lost looks, every
    // time.
    const takesLooks = withoutOldLooks(this.session, project, pack) !== project;
    if (!this.store.code() && !takesLooks) return true;
    const answer = await this.session.ask({
      title: 'se.modal.confirmation_apply_design_title',
      text: takesLooks ? 'se.packs.looks_go_text' : 'se.modal.confirmation_apply_design_text',
      buttons: [
        { answer: 'no', text: 'se.modal.confirmation_apply_design_cancel' },
        { answer: 'apply', text: 'se.modal.confirmation_apply_design_ok' },
      ],
    });
    // Any other answer counts as a refusal, and the project keeps its pack.
    return answer === 'apply';
  }

  /**
   * Changes all pages or photos after a question, whose text keys are put together here: for the
   * mask, the title becomes 'se.modal.confirmation_mask_apply_all_title'.
   */
  protected async everywhere(what: keyof typeof questions): Promise<void> {
    const pack = this.store.pack.value();
    const { title, text, no, yes } = questions[what];
    const question = {
      title: `se.modal.confirmation_${title}`,
      text: `se.modal.confirmation_${text}`,
      buttons: [
        { answer: 'no', text: `se.modal.confirmation_${no}` },
        { answer: 'apply', text: `se.modal.confirmation_${yes}` },
      ],
    };
    // Read before the question is asked, so a later change of the selection does not swap the mask
    // that is applied.
    const mask = this.mask();
    if (pack && what !== 'mask') await groundEverywhere(this.session, pack, what, question);
    else if (mask)
      await changeLooks(this.session, {
        step: 'mask',
        next: (photo) => withMask(photo, mask),
        reach: 'all',
        question,
      });
  }

  protected async putMask({ file }: PackMask): Promise<void> {
    const { session } = this;
    const isWorn = this.mask() === file;
    // Choosing the mask that the first selected photo already has takes masks off again. A
    // selected photo whose look is not a mask gets this one instead.
    const next = (photo: Photo) =>
      isWorn && photoLookOf(photo) === 'mask' ? withoutLook(photo) : withMask(photo, file);
    // Tries out the change on the selected photos to find a look that it would replace. Only then
    // is the customer asked, and products that may replace looks skip this.
    const look = session.kind.mayReplaceLook ? undefined : replacedBy(selectedPhotos(session), next);
    if (!look || (await mayReplace(session, look))) await changeLooks(session, { step: 'mask', next, reach: 'single' });
  }

  /** Starts to drag a sticker, which can be dropped on the page. */
  protected drag(event: DragEvent, sticker: PackSticker): void {
    // The fixed values come after the spread, so they win over fields of the same name in the
    // sticker. Dragging carries text, hence the JSON.
    const resource: Resource = { ...sticker, kind: 'clipart', name: '', styleId: '', colour: '', isLight: false };
    startDrag(event, 'resource', JSON.stringify(resource));
  }

  /**
   * Angular templates reach only members of their class, so the imported functions are repeated
   * here.
   */
  protected readonly putColour = putColour;
  protected readonly putScreen = putScreen;
  protected readonly putSticker = putSticker;
}
