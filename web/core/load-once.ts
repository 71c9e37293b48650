const loads = new Map<string, Promise<void>>();

/** Adds a script to the page once. All callers wait for the same load, and a failed load can be tried again. */
export const loadScript = (address: string): Promise<void> =>
  loadOnce(address, () => Object.assign(document.createElement('script'), { src: address, async: true }));

export const loadStyle = (address: string): Promise<void> =>
  loadOnce(address, () => Object.assign(document.createElement('link'), { href: address, rel: 'stylesheet' }));

function loadOnce(address: string, make: () => HTMLElement): Promise<void> {
  const known = loads.get(address);
  if (known) return known;
  const load = new Promise<void>((resolve, reject) => {
    const element = make();
    element.onload = () => resolve();
    element.onerror = () => {
      loads.delete(address);
      element.remove();
      reject(new Error(`${address} could not be loaded.`));
    };
    document.head.append(element);
  });
  loads.set(address, load);
  return load;
}
