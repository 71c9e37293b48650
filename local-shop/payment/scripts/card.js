/**
 * Simulates the card provider's library, with the same interface as the published one. Cards whose number ends in 0002
 * are declined, and those that end in 3220 fail at the bank's confirmation. All other cards pay.
 */
(() => {
  // The browser sets currentScript only while the script first runs, so the address has to be kept
  // now for the later requests.
  const here = new URL('.', document.currentScript.src);
  const looks = { rel: 'stylesheet', href: new URL('payment.css', here) };
  document.head.append(Object.assign(document.createElement('link'), looks));
  let texts = {};
  // Starts loading at once, while the library's functions are available immediately. Until this
  // has finished, the texts are empty.
  const loaded = fetch(new URL(`texts/${document.documentElement.lang}`, here))
    .then((reply) => reply.json())
    .then((found) => (texts = found));

  class CardElement {
    constructor() {
      this.listeners = {};
      this.element = document.createElement('div');
      this.element.className = 'payment-form';
      // Input events bubble, so one listener on the container covers all three fields, even though
      // they are added later.
      this.element.addEventListener('input', () => this.emit('change', { complete: !this.error(), error: undefined }));
    }

    async mount(target) {
      const place = typeof target === 'string' ? document.querySelector(target) : target;
      // The labels are written into the markup once, so mounting has to wait for them. "ready"
      // follows after the fields are in the page.
      await loaded;
      this.element.innerHTML = `
        <input name="number" aria-label="${texts.number}" inputmode="numeric" placeholder="4242 4242 4242 4242">
        <span class="row">
          <input name="expiry" aria-label="${texts.expiry}" placeholder="12 / 30">
          <input name="code" aria-label="${texts.code}" inputmode="numeric" placeholder="123">
        </span>`;
      place.replaceChildren(this.element);
      this.emit('ready', {});
    }

    unmount() {
      this.element.remove();
    }

    destroy() {
      this.unmount();
    }

    clear() {
      for (const input of this.element.querySelectorAll('input')) input.value = '';
    }

    /**
     * Keeps one listener per event, so a second call for the same event replaces the first.
     */
    on(event, listener) {
      this.listeners[event] = listener;
      return this;
    }

    emit(event, detail) {
      this.listeners[event]?.(detail);
    }

    /**
     * Removes spaces, so "12 / 30" is checked as "12/30". The fields exist only after mounting,
     * and reading them earlier fails.
     */
    value(name) {
      return this.element.querySelector(`[name=${name}]`).value.replace(/\s/g, '');
    }

    /**
     * Returns the first problem in the order number, expiry, code, or undefined if the card is
     * complete. The expiry needs a month from 01 to 12 and may omit the slash, as in "1230".
     */
    error() {
      const error = (code, message) => ({ type: 'validation_error', code, message });
      if (!/^\d{12,19}$/.test(this.value('number'))) return error('incomplete_number', texts.numberIncomplete);
      if (!/^(0[1-9]|1[0-2])\/?\d\d$/.test(this.value('expiry')))
        return error('incomplete_expiry', texts.expiryIncomplete);
      if (!/^\d{3,4}$/.test(this.value('code'))) return error('incomplete_cvc', texts.codeIncomplete);
      return undefined;
    }

    /** Creates a token for the card, from which the shop only learns the last four digits. */
    token(kind) {
      // An error is both returned and sent to the "change" listener, so the page can show it
      // beside the field.
      const error = this.error();
      if (error) this.emit('change', { complete: false, error });
      return error ? { error } : { id: `${kind}_${crypto.randomUUID()}_${this.value('number').slice(-4)}` };
    }
  }

  window.Stripe = () => ({
    elements: () => ({ create: () => new CardElement() }),

    async createToken(card) {
      const { id, error } = card.token('tok');
      // Both ids share their random part and last digits: "tok_…_4242" belongs to "card_…_4242".
      return error ? { error } : { token: { id, card: { id: id.replace('tok', 'card') } } };
    },

    async createPaymentMethod({ card, billing_details }) {
      const { id, error } = card.token('pm');
      return error ? { error } : { paymentMethod: { id, type: 'card', billing_details } };
    },

    async confirmCardPayment(secret, { payment_method }) {
      // The page passes either the card element or the id of a payment method made earlier. That
      // id ends in the card's last four digits, so the same check works for both.
      const number = payment_method.card ? payment_method.card.value('number') : String(payment_method);
      const outcome = number.endsWith('3220') ? 'refused' : 'confirmed';
      const reply = await fetch(new URL(`card/${secret}/${outcome}`, here), { method: 'POST' });
      // A refusal is sent to the provider as well, so its records show it. The page gets errors as
      // a value and not as an exception.
      if (!reply.ok || outcome === 'refused') {
        return { error: { type: 'card_error', code: 'card_declined', message: texts.declined } };
      }
      return { paymentIntent: { id: secret, status: 'succeeded', next_action: null } };
    },
  });
})();
