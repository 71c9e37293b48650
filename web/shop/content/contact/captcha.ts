const characters = 'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ1234567890';

/** Six characters to type again, which keeps simple robots out. */
export const newCode = (): string =>
  Array.from({ length: 6 }, () => characters[Math.floor(Math.random() * characters.length)]).join('');
