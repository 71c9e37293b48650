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
  // Other frames store as well.
  const save = (key) => parent.postMessage({ stored: [key, values.get(key) ?? null] }, '*');
  const value = {
    getItem: (key) => values.get(key) ?? null,
    setItem: (key, text) => save(key, values.set(key, String(text))),
    removeItem: (key) => save(key, values.delete(key)),
  };
  Object.defineProperty(window, 'localStorage', { value });
}

/** Some services float over the page where they like: it has to know what of this frame can be seen and pressed. */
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
  const holds = (outer, { top, left, bottom, right }) =>
    outer.top <= top && outer.left <= left && outer.bottom >= bottom && outer.right >= right;
  const outermost = boxes.filter((box, index) => !boxes.slice(0, index).some((outer) => holds(outer, box)));
  parent.postMessage({ floating: outermost.map(({ x, y, width, height }) => [x, y, width, height]) }, '*');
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
    // The list that a consent manager goes through once the visitor has decided.
    (window.didomiOnReady ??= []).push(resolve);
    load(manager);
  });

/** What a service looks for in the page, by the ids that it knows. */
function layReady(id, parts) {
  const place = document.body.appendChild(Object.assign(document.createElement('div'), { id, hidden: true }));
  for (const [id, textContent] of Object.entries(parts))
    place.append(Object.assign(document.createElement('span'), { id, textContent }));
}

addEventListener('message', async ({ source, data }) => {
  if (source !== parent) return;
  const { consentManager, floats, stored, script, values, entries = {}, elements = {} } = data;
  Object.assign(window, values);
  for (const [id, parts] of Object.entries(elements)) layReady(id, parts);
  for (const [list, entry] of Object.entries(entries)) (window[list] ??= []).push(entry);
  if (!consent) {
    keepStorage(stored);
    if (floats) watchWhatFloats();
  }
  await (consent ??= askConsent(consentManager));
  // Services that read values look at them once, as they start.
  load(script, !!values);
  parent.postMessage({ isReady: true }, '*');
});

// The page makes room for what the services show.
new ResizeObserver(() => parent.postMessage({ height: document.body.scrollHeight }, '*')).observe(document.body);
