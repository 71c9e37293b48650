/*
 * Turns the footer content of the current page into the groups of columns that the template draws.
 * The page flows from the content service through `lastPage` into `footer`, and the colours and
 * groups are computed from there, so they change together. Two shapes of content are accepted:
 * columns such as `col_1`, and older flat fields such as `col1Title`, which `olderColumn` converts
 * to the same shape. `columns` then drops entries that `isShown` refuses, and columns that have no
 * entry left.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { askForConsent, asksForConsent } from '#web/core/analytics';
import { Icon } from '#web/core/controls/icon';
import { services } from '#web/core/edition/environment';
import { brightnessOf } from '#web/document/designs/packs/palette';
import { OwnScreens } from '../own-screens';
import { ContentService } from '../pages/content-service';
import { type CmsPage, type FooterColumn, type FooterLink, asList } from '../pages/page';
import { SectionRenderer } from '../pages/section-renderer';
import { Link } from '../parts/link';
import { Media } from '../parts/media';
import { colourOf } from '../values/colours';

/** The footer of every shop page, with links and information about the shop. */
@Component({
  selector: 'app-footer',
  imports: [SectionRenderer, Icon, Link, Media, NgTemplateOutlet, TranslatePipe],
  templateUrl: './footer.html',
  styleUrl: './footer.css',
})
export class Footer {
  private readonly screens = inject(OwnScreens);
  private readonly page = inject(ContentService).currentPageData;

  /** The last page, which is kept while the content server doesn't answer. A page may have no footer. */
  private readonly lastPage = linkedSignal<CmsPage | null, CmsPage | null>({
    source: this.page,
    // A page that has arrived replaces the previous one even if it has no footer. Only a missing
    // page falls back, and before the first page the value is null.
    computation: (page, before) => page ?? before?.value ?? null,
  });
  protected readonly footer = computed(() => this.lastPage()?.footer_content);
  protected readonly slug = computed(() => `${this.lastPage()?.page_slug}-footer`);
  protected readonly colourOf = colourOf;
  protected readonly ground = computed(() => colourOf(this.footer()?.background_color ?? this.footer()?.blockBg));
  /** Whether white text couldn't be read on the ground. */
  protected readonly isLight = computed(() => {
    // Without a ground colour the answer is false, and the brightness isn't calculated. The
    // comparison is strict, so a brightness of exactly 0.18 still counts as dark.
    const ground = this.ground();
    return !!ground && brightnessOf(ground) > 0.18;
  });
  protected readonly asksForConsent = asksForConsent;
  /** Space at the end of the page, so that floating elements don't cover its contents. */
  protected readonly roomBelow = services.badge || services.chat ? '6rem' : null;
  protected readonly askForConsent = askForConsent;

  protected readonly boxes = computed(() => this.columns('col_9')[0]);
  /**
   * Columns without links leave no gap: if `col_2` is empty, `col_3` is at index 1. The index is
   * therefore not the number of the column.
   */
  protected readonly links = computed(() => this.columns('col_1', 'col_2', 'col_3', 'col_4'));
  protected readonly pictures = computed(() => this.columns('col_5', 'col_6', 'col_7'));
  protected readonly legal = computed(() => this.columns('col_8').at(0));
  /** The expanded column of links in narrow windows. */
  protected readonly unfolded = signal<FooterColumn | null>(null);

  /**
   * Returns the named columns in the given order. The last character of the name is the place in
   * the older fields, so `col_8` falls back to place 8. This works only for numbers of one digit.
   * Each column is copied with its filtered links, which leaves the content of the page unchanged.
   */
  private columns(...names: `col_${1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9}`[]) {
    return names.flatMap((name) => {
      const column = this.footer()?.[name] ?? this.olderColumn(Number(name.at(-1)));
      const links = asList(column.column_links).filter((item) => this.isShown(item));
      return links.length ? [{ ...column, column_links: links }] : [];
    });
  }

  private olderColumn(place: number): FooterColumn {
    // The empty record stands in for a missing footer, so that the lookups below give undefined
    // instead of throwing.
    const footer = this.footer() ?? {};
    return {
      column_title: footer[`col${place}Title`],
      column_links: asList(footer[`col${place}Links`]).map((link) => link.fields ?? link),
      title_color: { hex_code: footer.titleTx },
      text_color: { hex_code: footer.blockTx },
    };
  }

  private isShown({ link, image }: FooterLink): boolean {
    // An entry with a picture stays whatever its link is. Entries with only text need a link that
    // is offered.
    return !!image?.photo?.url || this.screens.isOffered(link);
  }
}
