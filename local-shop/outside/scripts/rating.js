/** Sends the order that the page has prepared, and invites the customer to rate the shop. */
(() => {
  const order = Object.fromEntries(
    [...document.querySelectorAll('#trustedShopsCheckout > *')].map(({ id, textContent }) => [id, textContent]),
  );
  void fetch(new URL('rating', document.currentScript.src), { method: 'POST', body: JSON.stringify(order) });
  const card = document.createElement('form');
  card.style =
    'position:fixed;right:1.5rem;bottom:1.5rem;width:17rem;padding:1.25rem;border-radius:10px;background:#fff;box-shadow:0 4px 24px #0003;font:1rem system-ui';
  card.innerHTML = `<p style="margin:0 0 1rem">Tell others how you like this shop.</p><button>Rate the shop</button>`;
  card.onsubmit = (event) => {
    event.preventDefault();
    card.remove();
  };
  document.body.append(card);
})();
