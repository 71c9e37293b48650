const localPart = /^[\w!#$%&'*+/=?^`{|}~-]+(\.[\w!#$%&'*+/=?^`{|}~-]+)*$/;
const domain = /^([a-z\d]([a-z\d-]*[a-z\d])?\.)+[a-z]{2,}$/i;

/** Whether the text has the form of an address. */
export function hasEmailForm(text: string): boolean {
  const [name = '', host = '', ...rest] = text.split('@');
  return !rest.length && text.length <= 254 && localPart.test(name) && domain.test(host);
}
