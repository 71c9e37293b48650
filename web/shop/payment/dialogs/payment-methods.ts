const first = ['scheme', 'klarna_paynow', 'paypal', 'sepadirectdebit', 'klarna', 'klarna_account'];

/** Sorts the drop-in's methods, with the most popular ones first. */
export function orderMethods<Method extends { readonly type: string }>(methods: readonly Method[]): Method[] {
  const leading = first.flatMap((type) => methods.find((method) => method.type === type) ?? []);
  return [...leading, ...methods.filter((method) => !leading.includes(method))];
}
