const first = ['scheme', 'klarna_paynow', 'paypal', 'sepadirectdebit', 'klarna', 'klarna_account'];

/** The drop-in's methods, those that most customers take in front. */
export function orderMethods<Method extends { readonly type: string }>(methods: readonly Method[]): Method[] {
  const leading = first.flatMap((type) => methods.find((method) => method.type === type) ?? []);
  return [...leading, ...methods.filter((method) => !leading.includes(method))];
}
