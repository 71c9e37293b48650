import { computed, Directive, input } from '@angular/core';
import { anchorOf, linkOf } from '../links';

/** Makes an anchor lead where a link of the content server may lead. */
@Directive({
  selector: 'a[appLink]',
  host: { '[attr.href]': 'anchor().href', '[attr.target]': 'anchor().target', '[attr.rel]': 'anchor().rel' },
})
export class LinkDirective {
  readonly appLink = input<string | null>();
  protected readonly anchor = computed(() => anchorOf(linkOf(this.appLink())));
}
