/**
 * Distance from the edge at which a view starts to scroll, and the distance that it scrolls in each frame, in pixels.
 */
const EDGE = 60;
const STEP = 8;

/**
 * Shows a small picture that follows the pointer until it is released. Returns the event that ended the drag, or
 * undefined if it was cancelled.
 */
export function dragPicture(picture: string, start: { x: number; y: number }): Promise<PointerEvent | undefined> {
  const shown = new Image();
  shown.src = picture;
  shown.style.cssText =
    'position: fixed; inset: 0 auto auto 0; width: 8rem; z-index: 1050; pointer-events: none; box-shadow: var(--sh-lift)';
  let [x, y] = [start.x, start.y];
  const place = () => (shown.style.translate = `${x - 10}px ${y - 10}px`);
  place();
  document.body.append(shown);
  const end = new AbortController();
  const options = { signal: end.signal, capture: true };
  const scroll = () => {
    if (end.signal.aborted) return;
    scrollNear(x, y);
    requestAnimationFrame(scroll);
  };
  requestAnimationFrame(scroll);
  return new Promise<PointerEvent | undefined>((resolve) => {
    addEventListener(
      'pointermove',
      (event) => {
        [x, y] = [event.clientX, event.clientY];
        place();
      },
      options,
    );
    addEventListener('pointerup', resolve, options);
    addEventListener('pointercancel', () => resolve(undefined), options);
    addEventListener('keydown', ({ key }) => key === 'Escape' && resolve(undefined), options);
  }).finally(() => {
    end.abort();
    shown.remove();
  });
}

/** Scrolls a view while the pointer is near its edge, as browsers do for everything else that is dragged. */
function scrollNear(x: number, y: number): void {
  for (let view = document.elementFromPoint(x, y); view; view = view.parentElement) {
    const { left, top, right, bottom } = view.getBoundingClientRect();
    const isLonger = view.scrollWidth > view.clientWidth || view.scrollHeight > view.clientHeight;
    if (!isLonger || !/auto|scroll/.test(getComputedStyle(view).overflow)) continue;
    const way = (at: number, from: number, to: number) => (at < from + EDGE ? -STEP : at > to - EDGE ? STEP : 0);
    return view.scrollBy({ left: way(x, left, right), top: way(y, top, bottom), behavior: 'instant' });
  }
}
