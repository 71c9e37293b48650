/** The home page for visitors, which is designed for phones held upright. */
const uprightPage = '/mapp/home-login';

export async function detectAndSetOrientation(pageCode: string): Promise<void> {
  if (pageCode === uprightPage) await window.phoneShell?.lockOrientation('portrait-primary');
  else await window.phoneShell?.unlockOrientation();
}
