import { isDesktopProgram } from './edition/environment';

/** Platform codes in requests to the shop. */
export type PayloadPlatform = 'DesktopMac' | 'DesktopWin' | 'DesktopLin' | 'WebTab' | 'WebMobile' | 'WebDesktop';

export interface Device {
  isDesktopProgram: boolean;
  userAgent: string;
  touchPoints: number;
  /** Width and height in pixels, in any order. */
  screen: readonly [number, number];
  innerWidth: number;
}

const thisDevice = (): Device => ({
  isDesktopProgram,
  userAgent: navigator.userAgent,
  touchPoints: navigator.maxTouchPoints,
  screen: [screen.width, screen.height],
  innerWidth: window.innerWidth,
});

/** The platform code for requests. Undefined in the desktop program on a system that the shop doesn't know. */
export function getPlatformForPayload(device: Device = thisDevice()): PayloadPlatform | undefined {
  const agent = device.userAgent.toLowerCase();
  if (device.isDesktopProgram) {
    if (/macintosh|mac os/.test(agent)) return 'DesktopMac';
    if (agent.includes('windows')) return 'DesktopWin';
    return agent.includes('linux') ? 'DesktopLin' : undefined;
  }
  const isTablet =
    /ipad|tablet|kindle|playbook|silk/.test(agent) || (device.touchPoints > 1 && agent.includes('android'));
  if (isTablet && Math.min(...device.screen) >= 768 && Math.max(...device.screen) <= 1366) return 'WebTab';
  return device.innerWidth <= 767 ? 'WebMobile' : 'WebDesktop';
}

/** Whether the device is a phone, not a tablet. */
export const isPhone = (): boolean => !!window.phoneShell || /iPhone|iPod|Android.*Mobile/i.test(navigator.userAgent);

/** Whether the device is a phone or tablet. An iPad identifies itself as a Mac. */
export const isHandheld = (): boolean =>
  navigator.maxTouchPoints > 0 && /android|iphone|ipad|macintosh/i.test(navigator.userAgent);

/** How the program identifies itself when a customer signs in or pays. */
export interface ClientVersionInfo {
  appVersion: string;
  device: string;
}

export async function getAppVersion(): Promise<ClientVersionInfo> {
  const version = isDesktopProgram && getPlatformForPayload() && (await window.desktopBridge?.getAppVersion());
  return version
    ? {
        appVersion: `DAPP v ${version}`,
        device: 'Desktop app mac, Desktop app windows, Desktop app Linux, TabAndroid, TabIos',
      }
    : { appVersion: 'ONL v 1.0.0', device: navigator.userAgent };
}
