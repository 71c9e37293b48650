import type { Page } from 'playwright';

/**
 * Lists what a visitor can't read or press on the current page, as it is shown now: texts that are cut off, covered or
 * too pale, and covered buttons. Texts on pictures can't be too pale, because their background isn't known. `part` is
 * the selector of the part to look at.
 */
export const unreadable = (page: Page, part = 'body'): Promise<string[]> =>
  page.evaluate((part) => {
    type Colour = readonly [red: number, green: number, blue: number, alpha: number];
    const faults = new Set<string>();
    const canvas = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;
    const colours = new Map<string, Colour>();
    const colourOf = (text: string): Colour => {
      if (!colours.has(text)) {
        canvas.clearRect(0, 0, 1, 1);
        canvas.fillStyle = text;
        canvas.fillRect(0, 0, 1, 1);
        const [red = 0, green = 0, blue = 0, alpha = 0] = canvas.getImageData(0, 0, 1, 1).data;
        colours.set(text, [red, green, blue, alpha / 255]);
      }
      return colours.get(text)!;
    };
    const over = (top: Colour, below: Colour): Colour => {
      const mix = (index: 0 | 1 | 2) => top[index] * top[3] + below[index] * (1 - top[3]);
      return [mix(0), mix(1), mix(2), 1];
    };
    const brightness = ([red, green, blue]: Colour): number => {
      const [r = 0, g = 0, b = 0] = [red, green, blue].map((value) => (value / 255) ** 2.2);
      return 0.2126 * r + 0.7152 * g + 0.0722 * b;
    };
    const isPicture = (element: Element): boolean =>
      element.matches('img, video, canvas') || getComputedStyle(element).backgroundImage !== 'none';
    const isShown = (element: Element): boolean =>
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
      !element.closest('[inert], .visually-hidden, [aria-disabled="true"], :disabled');

    /** The colour behind the first of the elements, or undefined if there is a picture. */
    function groundOf(elements: readonly Element[]): Colour | undefined {
      const layers: Colour[] = [];
      for (const element of elements) {
        if (isPicture(element)) return undefined;
        const colour = colourOf(getComputedStyle(element).backgroundColor);
        layers.unshift(colour);
        if (colour[3] === 1) break;
      }
      return layers.reduce((ground, layer) => over(layer, ground), [255, 255, 255, 1] as Colour);
    }

    /** Whether an element that hides its overflow cuts off a part of the text. */
    function isCutOff(rect: DOMRect, element: Element): boolean {
      if (rect.left < -1 || rect.right > innerWidth + 1) return true;
      for (let frame: Element | null = element; frame && frame !== document.body; frame = frame.parentElement) {
        const { overflowX, overflowY, position } = getComputedStyle(frame);
        const box = frame.getBoundingClientRect();
        const [isWide, isHigh] = [overflowX, overflowY].map((overflow) => /hidden|clip/.test(overflow));
        if (isWide && (rect.left < box.left - 2 || rect.right > box.right + 2)) return true;
        // The line box of a text is higher than its letters.
        const spare = rect.height / 4;
        if (isHigh && (rect.top < box.top - spare || rect.bottom > box.bottom + spare)) return true;
        if (position === 'fixed') break;
      }
      return false;
    }

    function check(text: Node, element: Element): void {
      const tell = (what: string) => faults.add(`${what}: ${text.textContent!.trim().slice(0, 50)}`);
      element.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
      const range = document.createRange();
      range.selectNodeContents(text);
      for (const rect of range.getClientRects()) {
        if (rect.width < 2 || rect.bottom < 0) continue;
        if (isCutOff(rect, element)) return void tell('cut off');
        const stack = document.elementsFromPoint(rect.left + rect.width / 2, rect.top + rect.height / 2);
        const place = stack.indexOf(element);
        const covers = stack.slice(0, place < 0 ? undefined : place).filter((each) => !element.contains(each));
        const isHidden = (each: Element) =>
          isPicture(each) || colourOf(getComputedStyle(each).backgroundColor)[3] > 0.3;
        if (place < 0 || covers.some(isHidden)) return void tell('covered');
        const ground = groundOf(stack.slice(place));
        if (!ground) continue;
        const { color, fontSize } = getComputedStyle(element);
        const [one, other] = [brightness(over(colourOf(color), ground)), brightness(ground)];
        const contrast = (Math.max(one, other) + 0.05) / (Math.min(one, other) + 0.05);
        if (contrast < (parseFloat(fontSize) < 24 ? 4.3 : 3)) return void tell(`too pale (${contrast.toFixed(1)})`);
      }
    }

    const { scrollX, scrollY } = window;
    if (document.documentElement.scrollWidth > innerWidth)
      faults.add(`wider than the window: ${document.documentElement.scrollWidth}`);
    for (const button of document.querySelectorAll(`${part} :is(.btn, button)`)) {
      if (!isShown(button)) continue;
      button.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
      // A whole picture can be a button. Visitors see its icon.
      const seen = button.querySelector(':scope > lib-icon') ?? button;
      const { left, top, width, height, bottom } = seen.getBoundingClientRect();
      const hit = document.elementFromPoint(left + width / 2, top + height / 2);
      // Some links are above the window until they get the focus.
      if (width && bottom > 0 && !button.contains(hit))
        faults.add(`covered button: ${button.textContent!.trim() || button.getAttribute('aria-label')}`);
    }
    // Texts may let the pointer through to a picture below them.
    const style = document.createElement('style');
    style.textContent = '* { pointer-events: auto !important }';
    document.head.append(style);
    const texts = document.createTreeWalker(document.querySelector(part)!, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const { currentNode: text } = texts;
      const element = text.parentElement!;
      if (text.textContent!.trim() && !element.matches('script, style, option') && isShown(element))
        check(text, element);
    }
    style.remove();
    scrollTo({ left: scrollX, top: scrollY, behavior: 'instant' });
    return [...faults];
  }, part);
