/**
 * Simulates the payment provider's drop-in, with the same interface as the published library:
 *
 *   const checkout = await AdyenCheckout({ paymentMethodsResponse, amount, locale, onSubmit, onAdditionalDetails });
 *   const dropIn = checkout.create('dropin', { … }).mount('#element');
 *
 * The customer chooses in the form how the payment ends, so that a page can be tested with every outcome.
 */
(() => {
  const here = new URL('.', document.currentScript.src);
  /** Results that the customer can choose in the form. */
  const outcomes = [
    'authorised',
    'refused',
    'refused-unknown',
    'wrong-code',
    'invalid-card',
    'challenge',
    'redirect',
    'form',
    'pending',
    'error',
    'late',
  ];

  // Builds an element from its attributes. Functions become event listeners, undefined and false
  // leave the attribute out, and true sets it empty, because attributes such as "required" apply
  // by being present. Strings among the children become text, not markup.
  const element = (tag, attributes = {}, ...children) => {
    const made = document.createElement(tag);
    for (const [name, value] of Object.entries(attributes))
      if (typeof value === 'function') made.addEventListener(name, value);
      else if (value !== undefined && value !== false) made.setAttribute(name, value === true ? '' : value);
    made.append(...children);
    return made;
  };

  // Keeps one form for its whole life and swaps the content between the payment methods and the
  // bank's question. The field "asked" holds the payment's id while that question is shown, and is
  // undefined otherwise.
  class DropIn {
    constructor(options, texts) {
      this.options = options;
      this.texts = texts;
      this.form = element('form', { class: 'payment-form', submit: (event) => this.pay(event) });
    }

    mount(target) {
      const place = typeof target === 'string' ? document.querySelector(target) : target;
      if (!place) throw new Error('The element for the drop-in is missing.');
      // The form is filled before it enters the page, and the page hears that it is ready only
      // after that.
      this.choose();
      place.replaceChildren(this.form);
      this.options.onReady?.();
      return this;
    }

    /**
     * The request isn't awaited, so the form disappears at once, and the redirect in the answer
     * isn't followed.
     */
    unmount() {
      // A customer who closes the bank's question gives up the payment.
      if (this.asked) void fetch(new URL(`pay/${this.asked}/cancelled`, here), { method: 'POST', redirect: 'manual' });
      this.form.remove();
      return this;
    }

    remove() {
      return this.unmount();
    }

    /**
     * Unlike the form's own submit(), requestSubmit() checks the required fields and fires the
     * event that starts the payment.
     */
    submit() {
      this.form.requestSubmit();
    }

    /** "ready" lets the customer try again, "loading" waits, "success" and "error" show a message. */
    setStatus(status, { message = '' } = {}) {
      // The bank's question has been answered, so the form returns to the payment methods.
      if (status === 'ready' && this.asked) this.choose();
      // Runs after a possible rebuild of the form, so that it reaches the new buttons and not the
      // ones just replaced.
      for (const button of this.form.querySelectorAll('button')) button.disabled = status !== 'ready';
      const alert = this.form.querySelector('[role=alert]');
      if (alert) alert.textContent = message;
      return this;
    }

    /** Performs the action in the provider's answer: opens another page, or asks for a confirmation here. */
    handleAction(action) {
      // Only a form can open another page with POST, so one is built with the action's data as
      // hidden fields. It has to be in the document, or the browser won't submit it.
      if (action.type === 'redirect' && action.method === 'POST') {
        const fields = Object.entries(action.data ?? {}).map(([name, value]) =>
          element('input', { type: 'hidden', name, value }),
        );
        const form = element('form', { method: 'post', action: action.url, hidden: true }, ...fields);
        document.body.append(form);
        form.submit();
      } else if (action.type === 'redirect') location.assign(action.url);
      else this.confirm(action);
      return this;
    }

    choose() {
      this.asked = undefined;
      const methods = this.options.paymentMethodsResponse?.paymentMethods ?? [];
      // Refers to the fields and the button declared further down, which works because it is first
      // called after both exist.
      const chosen = (type) => {
        const method = methods.find((each) => each.type === type);
        fields.replaceChildren(...(type === 'scheme' ? this.card() : []));
        // Other methods have no fields here, and their button names the method instead of the
        // price.
        button.textContent = type === 'scheme' ? this.price() : this.texts.continue.replace('%d', method?.name ?? type);
      };
      const fields = element('fieldset');
      const button = element('button', { type: 'submit', class: 'pay' });
      const choices = methods.map(({ type, name }, index) =>
        element(
          'label',
          {},
          element('input', {
            type: 'radio',
            name: 'method',
            value: type,
            checked: !index,
            change: () => chosen(type),
          }),
          (type === 'scheme' && this.cardOptions().name) || name,
        ),
      );
      this.form.replaceChildren(...choices, fields, element('p', { role: 'alert' }), button);
      // The first method is preselected, but that fires no change event, so its fields are set up
      // by hand. Without any methods, the card form is shown.
      chosen(methods[0]?.type ?? 'scheme');
    }

    cardOptions() {
      return this.options.paymentMethodsConfiguration?.card ?? {};
    }

    /**
     * The fields come with valid test data. The select element carries the outcome that the
     * customer wants to see.
     */
    card() {
      const field = (caption, name, value, more = {}) =>
        element('label', {}, this.texts[caption], element('input', { name, value, autocomplete: 'off', ...more }));
      const { hasHolderName, holderNameRequired } = this.cardOptions();
      const answers = outcomes.map((value) => element('option', { value }, this.texts[value]));
      return [
        field('number', 'number', '4111 1111 1111 1111', { inputmode: 'numeric', required: true }),
        element(
          'div',
          { class: 'row' },
          field('expiry', 'expiry', '03/30', { required: true }),
          field('code', 'code', '737', { inputmode: 'numeric', required: true }),
        ),
        ...(hasHolderName ? [field('holder', 'holder', '', { required: holderNameRequired })] : []),
        element('label', {}, this.texts.answer, element('select', { name: 'outcome' }, ...answers)),
      ];
    }

    price() {
      const { value, currency } = this.options.amount ?? {};
      if (!currency) return this.texts.pay;
      // Intl accepts "de-DE" but throws on "de_DE".
      const locale = (this.options.locale ?? 'en').replace('_', '-');
      // The amount is in cents: 1990 in EUR is shown as 19.90 in the format of the locale.
      return `${this.texts.pay} ${new Intl.NumberFormat(locale, { style: 'currency', currency }).format(value / 100)}`;
    }

    pay(event) {
      // Without this, the browser would submit the form itself and leave the page.
      event.preventDefault();
      const sent = Object.fromEntries(new FormData(this.form));
      this.setStatus('loading');
      // Methods other than cards have no select element, so their outcome is undefined. The form
      // also has no "method" field if the page passed no methods, and then it counts as a card.
      const paymentMethod = { type: sent.method ?? 'scheme', holderName: sent.holder, standin: sent.outcome };
      // The page gets this object too, and has to go on with handleAction or setStatus; until then
      // the buttons stay disabled.
      this.options.onSubmit?.({ isValid: true, data: { paymentMethod } }, this);
    }

    /** Asks the bank's question, for which the published library opens a frame. */
    confirm({ paymentData }) {
      const answer = async (outcome) => {
        this.setStatus('loading');
        try {
          const question = new URL(`pay/${paymentData}/${outcome}`, here);
          // Asking for JSON makes the provider answer with the state. Otherwise it would redirect,
          // and fetch would follow to the shop's page.
          await fetch(question, { method: 'POST', headers: { accept: 'application/json' } });
          // Hands over only the payment's id, not the chosen answer, so the page has to ask the
          // shop for the result.
          const data = { details: { threeDSResult: paymentData }, paymentData };
          this.options.onAdditionalDetails?.({ data }, this);
        } catch (error) {
          // Since the question is still open, "ready" brings back the payment methods, and the
          // customer can start again.
          this.setStatus('ready');
          this.options.onError?.(error, this);
        }
      };
      // The type "button" keeps a click from submitting the form, which would start another
      // payment.
      const button = (caption, outcome, name) =>
        element('button', { type: 'button', class: name, click: () => answer(outcome) }, this.texts[caption]);
      this.asked = paymentData;
      this.form.replaceChildren(
        element('p', {}, this.texts.question),
        element('p', { role: 'alert' }),
        button('confirm', 'authorised', 'pay'),
        button('decline', 'refused'),
      );
    }
  }

  window.AdyenCheckout = async (configuration) => {
    // Texts are per language and not per country, so "de_DE" asks for "de".
    const reply = await fetch(new URL(`texts/${(configuration.locale ?? 'en').slice(0, 2)}`, here));
    const texts = await reply.json();
    return {
      options: configuration,
      // The requested type is ignored. Options given here take precedence over those of the
      // checkout, and the texts are already loaded, so mounting needs no waiting.
      create: (_type, options = {}) => new DropIn({ ...configuration, ...options }, texts),
    };
  };
})();
