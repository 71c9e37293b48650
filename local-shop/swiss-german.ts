/** Addresses that answer with the shop's own texts. Texts of customers stay as they are. */
const ownWords =
  /^\/(content|store|backend\/service\/app\/(category|idpage|product|promotion|theme|cart\/productinfomultiple))\b/;

/** Converts German texts to Swiss spelling, which has no "ß" and uses «these» quotation marks. */
export function inSwissGerman<Payload>(payload: Payload, url: string, body: unknown): Payload | string {
  if (typeof payload !== 'string' || !ownWords.test(url) || !/[ß„]/.test(payload)) return payload;
  const isSwiss = url.includes('-CH/') || JSON.stringify(body ?? '').includes('-CH"');
  return isSwiss ? payload.replaceAll('ß', 'ss').replace(/„([^“]*)“/g, '«$1»') : payload;
}
