const localPart = /^[\w!#$%&'*+/=?^`{|}~-]+(\.[\w!#$%&'*+/=?^`{|}~-]+)*$/;
const domain = /^([a-z\d]([a-z\d-]*[a-z\d])?\.)+[a-z]{2,}$/i;

/** Whether the text has the form of an address. Enough to ask the shop whose it is. */
export function hasEmailForm(text: string): boolean {
  const [name = '', host = '', ...rest] = text.split('@');
  return !rest.length && text.length <= 254 && localPart.test(name) && domain.test(host);
}

/** Whether the shop can write to this address: plain letters in front of the "@", and no example domain behind it. */
export const isEmailAddress = (text: string): boolean =>
  hasEmailForm(text) && !text.toLowerCase().endsWith('@example.com');
