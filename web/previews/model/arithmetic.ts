/**
 * Calculates a simple term such as "Math.PI / 2 - 0.35", the form in which the shop writes angles. The text is parsed,
 * never run as code. Returns undefined for anything else.
 */
export function valueOf(text: string): number | undefined {
  const tokens = text.match(/Math\.PI|\d*\.?\d+(?:e-?\d+)?|\S/gi) ?? [];
  let at = 0;
  const sum = (): number => {
    let value = product();
    while (tokens[at] === '+' || tokens[at] === '-')
      value = tokens[at++] === '+' ? value + product() : value - product();
    return value;
  };
  const product = (): number => {
    let value = factor();
    while (tokens[at] === '*' || tokens[at] === '/') value = tokens[at++] === '*' ? value * factor() : value / factor();
    return value;
  };
  const factor = (): number => {
    const token = tokens[at++];
    if (token === '-') return -factor();
    if (token === '(') {
      const value = sum();
      return tokens[at++] === ')' ? value : NaN;
    }
    return token === 'Math.PI' ? Math.PI : Number(token ?? NaN);
  };
  const value = sum();
  return at === tokens.length && Number.isFinite(value) ? value : undefined;
}
