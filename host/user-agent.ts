const known = /^(Chrome|Safari|Mozilla|AppleWebKit|Gecko)\//i;

/**
 * Returns the user agent without the program's own name, because some shops and payment providers reject unknown
 * programs.
 */
export const getCleanUserAgent = (userAgent: string): string =>
  userAgent
    .split(' ')
    .filter((token) => known.test(token) || !/^[a-z0-9()-]+\/[\d.]+$/i.test(token))
    .join(' ')
    .trim();
