import { ChangeDetectionStrategy, Component, computed, inject, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { reloadWhenBack } from '#web/api/mend-when-back';
import type { Theme } from '#web/api/records/themes';
import { Icon } from '#web/core/controls/icon';
import { hasHalves } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import { isFilled } from '#web/document/project';
import { putTheme, takeThemeOff } from '#web/editors/shared/design/apply-theme';
import { DesignPicture } from '#web/editors/shared/design/design-picture';
import { DesignStore } from '#web/editors/shared/design/design-store';
import { ProjectSession } from '#web/editors/shared/project-session';
import { PhotoThumb } from '#web/photos/library/photo-thumb';

/** Offers the themes of the product. A click applies a theme to all pages. */
@Component({
  selector: 'section[app-themes-step]',
  imports: [DesignPicture, Icon, PhotoThumb, TranslatePipe],
  templateUrl: './themes-step.html',
  styleUrl: './themes-step.css',
  host: { '[style.--ratio]': 'ratio()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThemesStep {
  protected readonly session = inject(ProjectSession);
  protected readonly store = inject(DesignStore);
  protected readonly themes = reloadWhenBack(resource({ loader: () => this.store.themes() }));
  protected readonly title = computed(() => {
    const type = productKind(this.session.product().preview);
    return type === 'BOOK' || type === 'CALENDAR' ? `easy.themes_title_${type.toLowerCase()}` : 'label_theme';
  });
  /** Aspect ratio of the product's front. */
  protected readonly ratio = computed(() => {
    const [front] = this.session.editor.project().pages;
    if (!front) return 1;
    return front.width / (hasHalves(front, this.session.product()) ? 2 : 1) / front.height;
  });
  /** Address of the picture of the finished product, which is shown over the theme. */
  protected readonly mask = computed(() => {
    const name = `${this.session.product().productCode}_theme_mask_cover.png`;
    return this.session.pictures.address({ kind: 'preview', name }, 0);
  });
  /** The front photo, which the tile for "no theme" shows. */
  protected readonly photo = computed(() => {
    const { editor, photos } = this.session;
    const name = editor.project().pages[0]?.objects.find(isFilled)?.currentImageName;
    return name ? photos.photo(name) : undefined;
  });
  /** ID of the theme that is being applied. Empty while the theme is being removed. */
  protected readonly coming = signal<string | undefined>(undefined);
  /** The theme that the customer has chosen last. Undefined for no theme. */
  private wanted?: Theme;
  protected readonly worn = computed(() => this.coming() ?? this.store.themeId());

  /**
   * Hides the product picture if its shape differs from the theme's picture, because its edges would cross the design.
   */
  protected async showOver(product: HTMLImageElement, design: HTMLImageElement): Promise<void> {
    await design.decode().catch(() => undefined);
    const shape = ({ naturalWidth, naturalHeight }: HTMLImageElement) => naturalWidth / (naturalHeight || 1);
    product.hidden = Math.abs(shape(product) / shape(design) - 1) > 0.05;
  }

  /** Applies a theme. If the customer chooses others in the meantime, applies the last of them afterwards. */
  protected async choose(theme?: Theme): Promise<void> {
    const isApplying = this.coming() !== undefined;
    if (!isApplying && (theme?.id ?? '') === this.store.themeId()) return;
    this.coming.set(theme?.id ?? '');
    this.wanted = theme;
    if (isApplying) return;
    try {
      let next: Theme | undefined;
      do {
        next = this.wanted;
        if (next) await putTheme(this.session, this.store, next);
        else await takeThemeOff(this.session);
      } while (next !== this.wanted);
    } finally {
      this.coming.set(undefined);
    }
  }
}
