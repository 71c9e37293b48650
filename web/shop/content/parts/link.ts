import { computed, Directive, inject, input } from '@angular/core';
import { OwnScreens } from '../own-screens';
import { anchorOf, linkOf } from '../values/links';

/** Sets the address of an anchor from a link of the content server, if the link is allowed. */
@Directive({
  selector: 'a[appLink]',
  host: { '[attr.href]': 'anchor().href', '[attr.target]': 'anchor().target', '[attr.rel]': 'anchor().rel' },
})
export class Link {
  private readonly screens = inject(OwnScreens);
  readonly appLink = input<string | null>();
  /** "_blank" opens a new window. */
  readonly linkTarget = input<string | null>();
  protected readonly anchor = computed(() =>
    this.screens.isOffered(this.appLink()) ? anchorOf(linkOf(this.appLink()), this.linkTarget()) : {},
  );
}
