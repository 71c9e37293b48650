/**
 * The card provider's library, with the shape of its published one. A number that ends in 0002 is declined, one that
 * ends in 3220 fails when the bank confirms it; all others pay.
 */
(() => {
  const here = new URL('.', document.currentScript.src);
  const declined = { type: 'card_error', code: 'card_declined', message: 'Your card was declined.' };

  class CardElement {
    constructor() {
      this.listeners = {};
      this.element = document.createElement('div');
      this.element.className = 'payment-form';
      this.element.innerHTML = `
        <input name="number" aria-label="Card number" inputmode="numeric" placeholder="4242 4242 4242 4242">
        <span class="row">
          <input name="expiry" aria-label="Valid until" placeholder="MM / YY">
          <input name="code" aria-label="Security code" inputmode="numeric" placeholder="CVC">
        </span>`;
      this.element.addEventListener('input', () => this.emit('change', { complete: !this.error(), error: undefined }));
    }

    mount(target) {
      const place = typeof target === 'string' ? document.querySelector(target) : target;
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

    on(event, listener) {
      this.listeners[event] = listener;
      return this;
    }

    emit(event, detail) {
      this.listeners[event]?.(detail);
    }

    value(name) {
      return this.element.querySelector(`[name=${name}]`).value.replace(/\s/g, '');
    }

    error() {
      const error = (code, message) => ({ type: 'validation_error', code, message });
      if (!/^\d{12,19}$/.test(this.value('number')))
        return error('incomplete_number', 'Your card number is incomplete.');
      if (!/^(0[1-9]|1[0-2])\/?\d\d$/.test(this.value('expiry')))
        return error('incomplete_expiry', "Your card's expiration date is incomplete.");
      if (!/^\d{3,4}$/.test(this.value('code'))) return error('incomplete_cvc', 'The security code is incomplete.');
      return undefined;
    }

    /** The card as the shop may know it: its last four digits. */
    token(kind) {
      const error = this.error();
      if (error) this.emit('change', { complete: false, error });
      return error ? { error } : { id: `${kind}_${crypto.randomUUID()}_${this.value('number').slice(-4)}` };
    }
  }

  window.Stripe = () => ({
    elements: () => ({ create: () => new CardElement() }),

    async createToken(card) {
      const { id, error } = card.token('tok');
      return error ? { error } : { token: { id, card: { id: id.replace('tok', 'card') } } };
    },

    async createPaymentMethod({ card, billing_details }) {
      const { id, error } = card.token('pm');
      return error ? { error } : { paymentMethod: { id, type: 'card', billing_details } };
    },

    async confirmCardPayment(secret, { payment_method }) {
      const number = payment_method.card ? payment_method.card.value('number') : String(payment_method);
      const outcome = number.endsWith('3220') ? 'refused' : 'confirmed';
      const reply = await fetch(new URL(`card/${secret}/${outcome}`, here), { method: 'POST' });
      if (!reply.ok || outcome === 'refused') return { error: declined };
      return { paymentIntent: { id: secret, status: 'succeeded', next_action: null } };
    },
  });
})();
