/** Shows the answer to a common question. */
document.body.insertAdjacentHTML(
  'beforeend',
  `<details style="padding:1rem 1.5rem;border-radius:10px;background:#eef3f0;font:1rem system-ui">
    <summary>When will my order arrive?</summary>
    <p style="margin:0.5rem 0 0">Most orders arrive within a week.</p>
  </details>`,
);
