import type { StoredSession } from '#host/bridge-contract';

/**
 * Copies the session that the desktop host keeps into local storage, which is empty at each start of the program. The
 * page starts afterwards, because everything that reads `userInfo` needs it.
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
  const { userInfo, lastActivity, openProjects, orderNo, paymentType } = session;
  return {
    ...(userInfo && { userInfo }),
    ...(lastActivity && { 'ng2Idle.lastactivity.doneat': lastActivity }),
    ...(openProjects && { openProjects }),
    ...(orderNo && { orderNo }),
    ...(paymentType && { paymentType }),
  };
}
