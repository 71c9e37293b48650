import type { Refusal } from '#web/api/reply';
import { noAnswer } from '#web/core/no-answer';

/** As much as any password field takes. */
export const longestPassword = 100;

/** What a new password needs. One that somebody signs in with is never judged: it may be older than the rule. */
export const isGoodPassword = (password: string): boolean => /^(?=.*\d)(?=.*[A-Z])[^\s&%]{8,100}$/.test(password);

export const newPasswordProblem = (password: string): string =>
  isGoodPassword(password) ? '' : 'web.reg_pass_req_validations';

/** Why the shop didn't take the present password; not every shop says so. */
export const passwordProblem = ({ message, reason }: Refusal): string =>
  message || (reason === 'refused' ? 'web.my_profile_wrong_password' : noAnswer());
