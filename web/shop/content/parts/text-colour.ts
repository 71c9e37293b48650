import { Directive, input } from '@angular/core';

/**
 * Gives an element the text colour that the shop's editors have chosen. Headings, notes, links and prices inside have
 * the same colour, unless they have one of their own.
 */
@Directive({
  selector: '[appTextColour]',
  host: { '[style.color]': 'colour()', '[class.own-colour]': '!!colour()' },
})
export class TextColour {
  readonly colour = input.required<string | null | undefined>({ alias: 'appTextColour' });
}
