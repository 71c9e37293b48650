const localPart = /^[\w!#$%&'*+/=?^`{|}~-]+(\.[\w!#$%&'*+/=?^`{|}~-]+)*$/;
const domain = /^([a-z\d]([a-z\d-]*[a-z\d])?\.)+[a-z]{2,}$/i;

/** Whether the text looks like an email address. */
export function hasEmailForm(text: string): boolean {
  const [name = '', host = '', ...rest] = text.split('@');
  return !rest.length && text.length <= 254 && localPart.test(name) && domain.test(host);
}

/** Text key of the reason why an address can't be invited. Empty if it can. */
export function invitationProblem(address: string, invited: readonly string[], own = ''): string {
  const isSame = (other: string) => other.toLowerCase() === address.toLowerCase();
  if (!hasEmailForm(address)) return 'web.register_val_invalid_email';
  if (isSame(own)) return 'web.share_own_address';
  return invited.some(isSame) ? 'web.share_already_invited' : '';
}
