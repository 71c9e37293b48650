/** The links in the shop's e-mails, by the names in their addresses. */
export const mailLinkNames = [
  'reset-password',
  'register-confirmation',
  'confirm-email',
  'newsletter-confirmed',
  'newsletter-left',
] as const;
export type MailLink = (typeof mailLinkNames)[number];
