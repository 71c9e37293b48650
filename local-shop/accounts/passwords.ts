import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import { Refusal } from '../fields';
import { message } from '../store/texts';

/** "salt:hash", as the database keeps a password. */
export function hashPassword(password: string): string {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${scryptSync(password, salt, 32).toString('hex')}`;
}

/** An account without a password is opened by none. */
export function isPassword(password: string, stored: string): boolean {
  const [salt, hash] = stored.split(':');
  if (!salt || !hash) return false;
  return timingSafeEqual(scryptSync(password, Buffer.from(salt, 'hex'), 32), Buffer.from(hash, 'hex'));
}

/** The rule that the program shows beside the field. */
export function checkPassword(password: string, language: string): void {
  if (!/^(?=.*\d)(?=.*[A-Z])[^\s&%]{8,100}$/.test(password)) throw new Refusal(message(language, 'passwordRules'));
}
