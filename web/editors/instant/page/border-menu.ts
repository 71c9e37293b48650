/*
 * Lets the user give the selected photo a border width and colour, and repeat that look on the
 * other photos. A click on a width or a colour goes through change(), which affects the single
 * selection, and the display follows because border is computed from the session. The button for
 * all photos takes the state of the selected photo as its model: with a border it spreads it,
 * without one it removes borders or, failing those, masks. The menu itself holds no state.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { contrast } from '#web/document/designs/readable-texts';
import { type Border, photoLookOf, withoutLook } from '#web/document/placement/looks';
import type { Photo } from '#web/document/project';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import { groundsOf, openGround } from '#web/editors/shared/packs/pack-tools';
import { changeBorders, changeLooks, photosIn, selectedPhotos } from '#web/editors/shared/photos/borders';
import { ProjectSession } from '#web/editors/shared/project-session';
import { ColourPalette } from '#web/editors/shared/texts/colours/colour-palette';

/**
 * The offered border widths. `line` is the thickness in pixels of the sample on the button, `width` the width of the
 * photo's border.
 */
const widths = [
  { width: 0, line: 0, text: 'clear' },
  { width: 3, line: 1, text: 'small' },
  { width: 6, line: 3, text: 'medium' },
  { width: 12, line: 6, text: 'large' },
] as const;

/** Sets the width and color of the border for the selected photo or for all photos. The colors come from the design. */
@Component({
  selector: 'app-border-menu',
  imports: [ColourPalette, TranslatePipe],
  template: `
    <h2 class="h4">{{ 'se.modal.border_thickness_title_text' | translate }}</h2>
    <div class="lines">
      @for (each of widths; track each.width) {
        <button
          type="button"
          [class.on]="border().borderWidth === each.width"
          [attr.aria-pressed]="border().borderWidth === each.width"
          (click)="change({ borderWidth: each.width })"
        >
          <i
            [style.border-width.px]="each.line"
            [style.border-color]="border().borderWidth ? border().stroke : null"
          ></i>
          {{ 'se.modal.border_thickness_' + each.text + '_title_text' | translate }}
        </button>
      }
    </div>
    <h2 class="h4">{{ 'se.modal.border_color_title_text' | translate }}</h2>
    <app-colour-palette
      [colours]="colours()"
      [chosen]="border().borderWidth ? border().stroke : undefined"
      (picked)="change({ stroke: $event })"
    />
    @if (hasMore()) {
      <button type="button" class="btn btn-outline-secondary w-100" (click)="everywhere()">
        {{ 'se.modal.apply_to_all_button_text' | translate }}
      </button>
    }
  `,
  styleUrl: './border-menu.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BorderMenu {
  private readonly session = inject(ProjectSession);
  protected readonly widths = widths;
  protected readonly colours = inject(PackStore).colours;
  protected readonly border = computed((): Border => {
    const [photo] = selectedPhotos(this.session);
    // A width counts only if the photo also has a stroke, so a leftover borderWidth without a
    // colour shows as 0. Without a selected photo the result is width 0 with the first visible
    // colour.
    return { borderWidth: (photo?.stroke && photo.borderWidth) || 0, stroke: photo?.stroke ?? this.firstColour() };
  });
  /** The colour of a new border: the first that is visible beside the colour of the page. */
  private readonly firstColour = computed(() => {
    const open = openGround(this.session);
    // A page without a ground colour, or no open ground at all, is treated as white.
    const ground = (open && groundsOf(open.page, open.ground).colour?.fill) ?? '#ffffff';
    // If no colour passes the contrast test, the first one serves even though it is hard to see.
    // The assertion relies on a palette with at least one colour.
    return this.colours().find((colour) => contrast(colour, ground) > 1.5) ?? this.colours()[0]!;
  });
  /**
   * With a single photo in use, applying to all would do nothing that a plain change doesn't, so
   * the button is hidden.
   */
  protected readonly hasMore = computed(() => this.session.photos.uses().size > 1);

  protected change(change: Partial<Border>): void {
    // A new border needs a colour along with its width. Choosing 6 on a bare photo therefore sends
    // width 6 together with the first visible colour, while choosing a colour sends just the
    // stroke and no width.
    const stroke = change.stroke ?? this.border().stroke;
    // Width 0 is passed on as undefined, which stands for no border, and not as a border of zero
    // width.
    void changeBorders(this.session, change.borderWidth === 0 ? undefined : { ...change, stroke }, 'single');
  }

  /** Without a border, removes those of all photos. If there are none, removes the masks. */
  protected everywhere(): Promise<boolean> {
    const border = this.border().borderWidth ? this.border() : undefined;
    const question = 'se.modal.confirmation_apply_border_all_retro';
    const looks = photosIn(this.session, 'all').map(photoLookOf);
    // Masks go only when no photo has a border. Looks of border and mask together give false, so
    // that call removes the borders and leaves the masks; looks with a mask but no border give
    // true.
    const removesMasks = !border && !looks.includes('border') && looks.includes('mask');
    const removal = `lite.editor_${removesMasks ? 'mask' : 'frame'}_selection.confirm_remove_all`;
    const consent = {
      question: {
        title: border ? `${question}_title_text` : `${removal}_title`,
        text: border ? `${question}_body_text` : `${removal}_message`,
        buttons: [
          { answer: 'no', text: `${question}_cancel_button` },
          { answer: 'apply', text: `${question}_button` },
        ],
      },
    };
    if (!removesMasks) return changeBorders(this.session, border, 'all', consent);
    // Photos with another look are returned unchanged, so the step touches the masked ones alone.
    const next = (photo: Photo) => (photoLookOf(photo) === 'mask' ? withoutLook(photo) : photo);
    return changeLooks(this.session, { step: 'maskremove', next, reach: 'all', ...consent });
  }
}
