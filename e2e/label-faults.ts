/** Returns all problems that a customer would see in the visible labels. Runs inside the page. */
export function labelFaults({ own, foreign }: { own: string[]; foreign: string[] }): string[] {
  const [words, others] = [new Set(own), new Set(foreign)];
  const faults = new Set<string>();
  const labels: { text: string; element: Element; lines: DOMRect[] }[] = [];
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    // Line breaks and indentation in the markup become single spaces, because the texts are looked
    // up by exact equality below.
    const text = node.textContent!.trim().replace(/\s+/g, ' ');
    const element = node.parentElement!;
    // Text for screen readers needs no visible space.
    if (!text || element.closest('.visually-hidden') || !element.checkVisibility({ visibilityProperty: true }))
      continue;
    // A range measures the text itself. The element's box may be wider than its words.
    const range = document.createRange();
    range.selectNodeContents(node);
    const box = range.getBoundingClientRect();
    const isShortened = getComputedStyle(element).textOverflow === 'ellipsis';
    // With an ellipsis, the text's own rectangles would include the hidden rest, so the element's
    // box stands for what is visible.
    const lines = isShortened ? [element.getBoundingClientRect()] : [...range.getClientRects()];
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
    // Gives null outside the window and another element where something covers the text, so labels
    // that are scrolled away or behind a dialog are skipped.
    const top = box.width > 2 && document.elementFromPoint(x, y);
    if (!top || !(element.contains(top) || top.contains(element))) continue;
    // Matches "cart.title" and "order_total", but not "Fertig.", because a word character has to
    // follow the dot.
    if (/^[a-z]\w*\.\w[\w.]*$|^\w+_\w+$/.test(text)) faults.add(`shows a key: ${text}`);
    if (others.has(text)) faults.add(`speaks another language: ${text}`);
    // Only the program's own words are checked, so a customer's long album title isn't a fault.
    if (words.has(text) && isCutOff(element, box)) faults.add(`is cut off: ${text}`);
    labels.push({ text, element, lines });
  }
  for (const [index, one] of labels.entries())
    for (const other of labels.slice(index + 1)) {
      const isOver = one.lines.some((line) => other.lines.some((its) => areOver(line, its)));
      if (isOver) faults.add(`overlap: ${one.text} / ${other.text}`);
    }
  return [...faults];

  function areOver(one: DOMRect, other: DOMRect): boolean {
    // Slight contact is normal between neighbouring lines: boxes from 0 to 20 and from 15 to 35
    // share 5 pixels of height, which isn't more than 6.
    const across = Math.min(one.right, other.right) - Math.max(one.left, other.left);
    return across > 3 && Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top) > 6;
  }

  function isCutOff(element: Element, box: DOMRect): boolean {
    for (let around: Element | null = element; around && around !== document.body; around = around.parentElement) {
      const { overflowX, position } = getComputedStyle(around);
      const frame = around.getBoundingClientRect();
      // Containers with much hidden content are meant to be scrolled. If only a few pixels are missing, the label is
      // too long.
      if (/auto|scroll/.test(overflowX) && around.scrollWidth > around.clientWidth + 50) return false;
      if (overflowX !== 'visible' && frame.width && (box.right > frame.right + 2 || box.left < frame.left - 2))
        return true;
      // Containers further out don't normally clip a fixed element, so just the window's edge is
      // left to check.
      if (position === 'fixed') break;
    }
    return box.right > innerWidth + 2;
  }
}
