/**
 * Mails lead to pages that say until when their offer holds: "/crm/summer?getdate=010227" fills every "%d" with
 * "01.02.27". Other pages keep their texts.
 */
export function withOfferDate(text: string, route: string): string {
  const [path = '', query] = route.split('?');
  if (!/(^|\/)crm\//.test(path)) return text;
  const [, ...parts] = /^(\d\d)(\d\d)(\d\d)$/.exec(new URLSearchParams(query).get('getdate') ?? '') ?? [];
  return text.replaceAll('%d', parts.join('.'));
}
