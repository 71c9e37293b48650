/** Shows a trust badge in the lower left corner. */
document.body.insertAdjacentHTML(
  'beforeend',
  `<div style="position:fixed;left:1rem;bottom:1rem;padding:0.5rem 0.875rem;border-radius:2rem;background:#fff;box-shadow:0 2px 12px #0003;font:0.875rem system-ui">
    ★ 4.8 trusted shop
  </div>`,
);
