/** As much as any password field takes. */
export const longestPassword = 100;

/** What a new password needs. One that somebody signs in with is never judged: it may be older than the rule. */
export const isGoodPassword = (password: string): boolean => /^(?=.*\d)(?=.*[A-Z])[^\s&%]{8,100}$/.test(password);
