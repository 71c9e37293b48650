/** Runs the scripts of services that the shop uses. They know what the page around tells them, and nothing else. */
const loaded = new Set();
function load(src, isAnew) {
  if (!src || (loaded.has(src) && !isAnew)) return;
  loaded.add(src);
  document.body.append(Object.assign(document.createElement('script'), { src, async: true }));
}

/** The frame has no storage of its own: the page keeps what is stored here, such as the visitor's answer. */
function keepStorage(stored) {
  const values = new Map(Object.entries(JSON.parse(stored ?? '{}')));
  const save = () => parent.postMessage({ stored: JSON.stringify(Object.fromEntries(values)) }, '*');
  const value = {
    getItem: (key) => values.get(key) ?? null,
    setItem: (key, text) => save(values.set(key, String(text))),
    removeItem: (key) => save(values.delete(key)),
  };
  Object.defineProperty(window, 'localStorage', { value });
}

/** A consent manager floats over the page, wherever it likes: the page has to know what of this frame can be pressed. */
function tellWhatFloats() {
  const boxes = [...document.querySelectorAll('body *')]
    .filter((element) => {
      const { visibility, pointerEvents } = getComputedStyle(element);
      return visibility === 'visible' && pointerEvents !== 'none';
    })
    .map((element) => element.getBoundingClientRect())
    .filter(({ top, left, bottom, right, width, height }) => {
      return width && height && bottom > 0 && right > 0 && top < innerHeight && left < innerWidth;
    });
  const end = (side) => Math.max(...boxes.map((box) => box[side]));
  const start = (side) => Math.min(...boxes.map((box) => box[side]));
  const insets = [start('top'), innerWidth - end('right'), innerHeight - end('bottom'), start('left')];
  parent.postMessage({ floating: boxes.length ? insets.map((inset) => Math.max(0, inset)) : [] }, '*');
}

function watchWhatFloats() {
  new MutationObserver(tellWhatFloats).observe(document, { attributes: true, childList: true, subtree: true });
  for (const event of ['animationend', 'load', 'transitionend']) document.addEventListener(event, tellWhatFloats, true);
  addEventListener('resize', tellWhatFloats);
}

let consent;
const askConsent = (manager) =>
  new Promise((resolve) => {
    if (!manager) return resolve();
    watchWhatFloats();
    // The list that a consent manager goes through once the visitor has decided.
    (window.didomiOnReady ??= []).push(resolve);
    load(manager);
  });

addEventListener('message', async ({ source, data: { consentManager, stored, script, values, entries = {} } }) => {
  if (source !== parent) return;
  Object.assign(window, values);
  for (const [list, entry] of Object.entries(entries)) (window[list] ??= []).push(entry);
  if (!consent) keepStorage(stored);
  await (consent ??= askConsent(consentManager));
  // Those that read values look at them once, as they start.
  load(script, !!values);
  parent.postMessage({ isReady: true }, '*');
});

// The page makes room for what they show.
new ResizeObserver(() => parent.postMessage({ height: document.body.scrollHeight }, '*')).observe(document.body);
