import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import { Refusal } from '../fields';
import { message } from '../store/texts';

/** Hashes a password for the database, in the form "salt:hash". */
export function hashPassword(password: string): string {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${scryptSync(password, salt, 32).toString('hex')}`;
}

/** Checks a password. An account without a password accepts none. */
export function isPassword(password: string, stored: string): boolean {
  const [salt, hash] = stored.split(':');
  if (!salt || !hash) return false;
  return timingSafeEqual(scryptSync(password, Buffer.from(salt, 'hex'), 32), Buffer.from(hash, 'hex'));
}

/** Enforces the rule that the program shows beside the password field. */
export function checkPassword(password: string, language: string): void {
  if (!/^(?=.*\d)(?=.*[A-Z])[^\s&%]{8,100}$/.test(password)) throw new Refusal(message(language, 'passwordRules'));
}
