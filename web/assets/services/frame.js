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

let consent;
const askConsent = (manager) =>
  new Promise((resolve) => {
    if (!manager) return resolve();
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
