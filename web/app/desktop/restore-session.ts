import type { StoredSession } from '#host/bridge-contract';
import { activityKey } from '#web/core/kept-values';

/**
 * Copies the session and the other values that the desktop host keeps into local storage, which is empty at each start
 * of the program. The page starts afterwards, because everything that reads `userInfo` needs it.
 */
export async function restoreSession(): Promise<void> {
  try {
    const text = await window.desktopBridge?.loadUserInfo();
    for (const [key, value] of Object.entries(text ? sessionValues(text) : {})) localStorage.setItem(key, value);
  } catch (error) {
    console.warn('The session of the last start could not be read.', error);
  }
}

function sessionValues(text: string): Record<string, string> {
  let session: Partial<StoredSession>;
  try {
    session = JSON.parse(text) as Partial<StoredSession>;
  } catch {
    // Older programs stored only the value of `userInfo`.
    return { userInfo: text };
  }
  const values = Object.entries(session).filter(
    (entry): entry is [string, string] => !!entry[1] && typeof entry[1] === 'string',
  );
  return Object.fromEntries(values.map(([name, value]) => [name === 'lastActivity' ? activityKey : name, value]));
}
