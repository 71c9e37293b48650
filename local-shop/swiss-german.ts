/** Where the shop speaks itself. What customers have written stays as it is. */
const ownWords =
  /^\/(content|store|backend\/service\/app\/(category|idpage|product|promotion|theme|cart\/productinfomultiple))\b/;

/** Switzerland knows no "ß", and quotes «so». */
export function inSwissGerman<Payload>(payload: Payload, url: string, body: unknown): Payload | string {
  if (typeof payload !== 'string' || !ownWords.test(url) || !/[ß„]/.test(payload)) return payload;
  const isSwiss = url.includes('-CH/') || JSON.stringify(body ?? '').includes('-CH"');
  return isSwiss ? payload.replaceAll('ß', 'ss').replace(/„([^“]*)“/g, '«$1»') : payload;
}
