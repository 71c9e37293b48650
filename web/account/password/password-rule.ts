import type { Refusal } from '#web/api/reply';
import { noAnswer } from '#web/core/no-answer';

/** Maximum length in all password fields. */
export const longestPassword = 100;

/**
 * Whether a new password is secure enough. Doesn't apply to signing in, because existing passwords may be older than
 * this rule.
 */
export const isGoodPassword = (password: string): boolean => /^(?=.*\d)(?=.*[A-Z])[^\s&%]{8,100}$/.test(password);

export const newPasswordProblem = (password: string): string =>
  isGoodPassword(password) ? '' : 'web.reg_pass_req_validations';

/** Returns why the shop refused the current password. Not every shop gives a reason. */
export const passwordProblem = ({ message, reason }: Refusal): string =>
  message || (reason === 'refused' ? 'web.my_profile_wrong_password' : noAnswer());
