/**
 * Simulates PayPal's buttons, with the same interface as the published library. The page or its shop creates an order,
 * the customer approves it here instead of in a separate window, and the page completes it.
 */
(() => {
  // Read while the script first runs, because document.currentScript is null by the time a click
  // handler runs. The stylesheet, the texts and the requests are all resolved against the script's
  // own folder.
  const here = new URL('.', document.currentScript.src);
  const looks = { rel: 'stylesheet', href: new URL('payment.css', here) };
  document.head.append(Object.assign(document.createElement('link'), looks));
  // Requested once on load and shared by all buttons. If it fails, the error reaches onError when
  // open awaits it.
  const texts = fetch(new URL(`texts/${document.documentElement.lang}`, here)).then((reply) => reply.json());
  const ask = async (path, data) => {
    const reply = await fetch(new URL(path, here), { method: 'POST', body: new URLSearchParams(data) });
    if (!reply.ok) throw new Error('PayPal did not answer.');
    return reply.json();
  };

  window.paypal = {
    Buttons: (options) => {
      const form = document.createElement('div');
      form.className = 'payment-form';
      const button = (caption, click, name = '') => {
        const made = document.createElement('button');
        Object.assign(made, { type: 'button', textContent: caption, className: name });
        // Turns a rejection in open, approve or cancel into a call of failed, which brings back
        // the first button and informs the page.
        made.addEventListener('click', () => Promise.resolve(click()).catch(failed));
        return made;
      };
      const start = () => form.replaceChildren(button('PayPal', open, 'pay'));
      const failed = (error) => {
        start();
        options.onError?.(error);
      };

      async function open() {
        let refused = false;
        // The page refuses the click by calling reject. The flag is read as soon as onClick has
        // settled, so a later call changes nothing.
        const actions = { resolve: () => undefined, reject: () => (refused = true) };
        await options.onClick?.({ fundingSource: 'paypal' }, actions);
        if (refused) return;
        // Sends only the first purchase unit and resolves to the bare id, which createOrder has to
        // return for the steps below.
        const create = (order) =>
          ask('paypal/orders', {
            reference: order.purchase_units[0].invoice_id ?? '',
            amount: order.purchase_units[0].amount.value,
            currency: order.purchase_units[0].amount.currency_code,
          }).then(({ id }) => id);
        const orderID = await options.createOrder({}, { order: { create } });
        const complete = () => ask(`paypal/${orderID}/complete`, {});
        // Only approves the order. It is completed when the page's onApprove calls authorize or
        // capture, which do the same here.
        const approve = async () => {
          await ask(`paypal/${orderID}/approve`, {});
          const order = { authorize: complete, capture: complete };
          start();
          await options.onApprove?.({ orderID, payerID: 'customer' }, { order });
        };
        // The reply is ignored and a redirect isn't followed, so this can't use ask, which needs a
        // successful reply in JSON.
        const cancel = async () => {
          await fetch(new URL(`pay/${orderID}/cancelled`, here), { method: 'POST', redirect: 'manual' });
          start();
          options.onCancel?.({ orderID });
        };
        const { payPal, cancel: notNow } = await texts;
        form.replaceChildren(button(payPal, approve, 'pay'), button(notNow, cancel));
      }

      return {
        isEligible: () => true,
        async render(target) {
          start();
          (typeof target === 'string' ? document.querySelector(target) : target).replaceChildren(form);
        },
        async close() {
          form.remove();
        },
      };
    },
  };
})();
