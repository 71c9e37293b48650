/** The links of the shop's mails, as their addresses name them. */
export const mailLinkNames = [
  'reset-password',
  'register-confirmation',
  'confirm-email',
  'newsletter-confirmed',
  'newsletter-left',
] as const;
export type MailLink = (typeof mailLinkNames)[number];
