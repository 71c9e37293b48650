const characters = 'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ1234567890';

/** Returns six characters for the customer to retype, which keeps out simple bots. */
export const newCode = (): string =>
  Array.from({ length: 6 }, () => characters[Math.floor(Math.random() * characters.length)]).join('');
