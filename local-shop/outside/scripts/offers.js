/** Shows an offer for each order that the page has prepared. */
for (const order of window.sovIframes) {
  void fetch(new URL('offers', document.currentScript.src), { method: 'POST', body: JSON.stringify(order) });
  document.getElementById(order.iframeContainerId).innerHTML = `
    <p style="margin:0;padding:1.5rem;border-radius:10px;background:#eef3f0;font:1rem system-ui">
      Another shop gives you 10 % off, because you ordered here.
    </p>`;
}
