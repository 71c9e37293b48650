import { ChangeDetectionStrategy, Component, computed, inject, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { mending } from '#web/api/mend-when-back';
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

/** The themes of the product. One click dresses all pages, and another one dresses them anew. */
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
  protected readonly themes = mending(resource({ loader: () => this.store.themes() }));
  protected readonly title = computed(() => {
    const type = productKind(this.session.product().preview);
    return type === 'BOOK' || type === 'CALENDAR' ? `easy.themes_title_${type.toLowerCase()}` : 'label_theme';
  });
  /** Width of the product's front by its height. */
  protected readonly ratio = computed(() => {
    const [front] = this.session.editor.project().pages;
    if (!front) return 1;
    return front.width / (hasHalves(front, this.session.product()) ? 2 : 1) / front.height;
  });
  /** How the finished product shows over its page. */
  protected readonly mask = computed(() => {
    const name = `${this.session.product().productCode}_theme_mask_cover.png`;
    return this.session.pictures.address({ kind: 'preview', name }, 0);
  });
  /** The photo of the front, which a project without a theme shows as it is. */
  protected readonly photo = computed(() => {
    const { editor, photos } = this.session;
    const name = editor.project().pages[0]?.objects.find(isFilled)?.currentImageName;
    return name ? photos.photo(name) : undefined;
  });
  /** The theme that is on its way to the pages; empty for none. */
  protected readonly coming = signal<string | undefined>(undefined);
  protected readonly worn = computed(() => this.coming() ?? this.store.themeId());

  /** A theme may show itself in another shape than the product has, whose edges would run across it. */
  protected async showOver(product: HTMLImageElement, design: HTMLImageElement): Promise<void> {
    await design.decode().catch(() => undefined);
    const shape = ({ naturalWidth, naturalHeight }: HTMLImageElement) => naturalWidth / (naturalHeight || 1);
    product.hidden = Math.abs(shape(product) / shape(design) - 1) > 0.05;
  }

  protected async choose(theme?: Theme): Promise<void> {
    if (this.coming() !== undefined || (theme?.id ?? '') === this.store.themeId()) return;
    this.coming.set(theme?.id ?? '');
    try {
      if (theme) await putTheme(this.session, this.store, theme);
      else await takeThemeOff(this.session);
    } finally {
      this.coming.set(undefined);
    }
  }
}
