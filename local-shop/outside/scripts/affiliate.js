/** Sends the sale that the page has prepared. */
void fetch(new URL('affiliate', document.currentScript.src), {
  method: 'POST',
  body: JSON.stringify(window.AWIN.Tracking.Sale),
});
