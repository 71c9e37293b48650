const known = /^(Chrome|Safari|Mozilla|AppleWebKit|Gecko)\//i;

/** The user agent of the browser engine alone: shops and payment providers turn unknown programs away. */
export const getCleanUserAgent = (userAgent: string): string =>
  userAgent
    .split(' ')
    .filter((token) => known.test(token) || !/^[a-z0-9()-]+\/[\d.]+$/i.test(token))
    .join(' ')
    .trim();
