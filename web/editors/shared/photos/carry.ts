/** A small picture that follows the pointer until it is let go. Answers where; nothing when it was given up. */
export function carry(picture: string, start: { x: number; y: number }): Promise<PointerEvent | undefined> {
  const shown = new Image();
  shown.src = picture;
  shown.style.cssText =
    'position: fixed; inset: 0 auto auto 0; width: 8rem; z-index: 1050; pointer-events: none; box-shadow: var(--sh-lift)';
  const place = (x: number, y: number) => (shown.style.translate = `${x - 10}px ${y - 10}px`);
  place(start.x, start.y);
  document.body.append(shown);
  const end = new AbortController();
  const options = { signal: end.signal, capture: true };
  return new Promise<PointerEvent | undefined>((resolve) => {
    addEventListener('pointermove', ({ clientX, clientY }) => place(clientX, clientY), options);
    addEventListener('pointerup', resolve, options);
    addEventListener('pointercancel', () => resolve(undefined), options);
    addEventListener('keydown', ({ key }) => key === 'Escape' && resolve(undefined), options);
  }).finally(() => {
    end.abort();
    shown.remove();
  });
}
