/** Takes the sale that the page has laid ready. */
void fetch(new URL('affiliate', document.currentScript.src), {
  method: 'POST',
  body: JSON.stringify(window.AWIN.Tracking.Sale),
});
