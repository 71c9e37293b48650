/** Sends on every entry of the list, those from before as well. */
(() => {
  const address = new URL('tag-manager', document.currentScript.src);
  const send = (entry) => fetch(address, { method: 'POST', body: JSON.stringify(entry) });
  const list = (window.dataLayer ??= []);
  list.forEach(send);
  list.push = (...entries) => {
    entries.forEach(send);
    return Array.prototype.push.apply(list, entries);
  };
})();
