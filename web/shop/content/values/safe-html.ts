import createPurifier, { type DOMPurify } from 'dompurify';
import { anchorOf, linkOf } from './links';

let purifier: DOMPurify | undefined;

/**
 * Sanitizes HTML from the content server, which only gets into the page through this function. Removes scripts, forms
 * and style sheets, and all links that aren't allowed.
 */
export function safeHtml(html: string): string {
  if (!purifier) {
    purifier = createPurifier(window);
    purifier.addHook('afterSanitizeAttributes', (element) => {
      if (element.tagName !== 'A') return;
      const anchor = anchorOf(linkOf(element.getAttribute('href')), element.getAttribute('target'));
      for (const name of ['href', 'target', 'rel'] as const) {
        const value = anchor[name];
        if (value) element.setAttribute(name, value);
        else element.removeAttribute(name);
      }
    });
  }
  return purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select'],
    ADD_ATTR: ['target'],
  });
}
