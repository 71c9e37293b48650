import { hasEmailForm } from '#web/core/controls/email';
import { isPastDay } from '#web/core/controls/typed-date';

/** A request to cancel an order, with empty fields. */
export const emptyRequest = {
  orderNo: '',
  /** As it was typed. */
  orderDate: '',
  fname: '',
  lname: '',
  email: '',
  couponCode: '',
  message: '',
  captcha: '',
};
export type RequestField = keyof typeof emptyRequest;

/** Text keys of what is wrong with a request, by field. */
export function requestProblems(words: typeof emptyRequest): Partial<Record<RequestField, string>> {
  const problems: Partial<Record<RequestField, string>> = {};
  if (!hasEmailForm(words.email.trim())) problems.email = 'web.register_val_invalid_email';
  if (!isPastDay(words.orderDate)) problems.orderDate = 'web.cancel_order_form_date_wrong';
  for (const needed of ['orderNo', 'orderDate', 'fname', 'lname', 'email', 'captcha'] as const)
    if (!words[needed].trim()) problems[needed] = 'web.contact_form_missing';
  return problems;
}
