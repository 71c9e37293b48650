/** Forwards every entry of the data layer, including those from before the script was loaded. */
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
