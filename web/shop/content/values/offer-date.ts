/**
 * Fills in the date until which an offer from an e-mail is valid: "/crm/summer?getdate=010227" replaces every "%d" with
 * "01.02.27". The texts of other pages stay as they are.
 */
export function withOfferDate(text: string, route: string): string {
  const [path = '', query] = route.split('?');
  if (!/(^|\/)crm\//.test(path)) return text;
  const [, ...parts] = /^(\d\d)(\d\d)(\d\d)$/.exec(new URLSearchParams(query).get('getdate') ?? '') ?? [];
  return text.replaceAll('%d', parts.join('.'));
}
