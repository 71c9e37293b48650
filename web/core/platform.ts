import { isDesktopProgram } from './edition/environment';

/** The kinds of platform that the shop tells apart, by the codes that requests carry. */
export type PayloadPlatform = 'DesktopMac' | 'DesktopWin' | 'DesktopLin' | 'WebTab' | 'WebMobile' | 'WebDesktop';

export interface Device {
  isDesktopProgram: boolean;
  userAgent: string;
  touchPoints: number;
  /** Pixels; the screen's sides in any order. */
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

/** The platform as requests name it; nothing in a desktop program on a system that the shop doesn't know. */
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

/** A phone, and no tablet. */
export const isPhone = (): boolean => !!window.phoneShell || /iPhone|iPod|Android.*Mobile/i.test(navigator.userAgent);

/** Phones and tablets; an iPad calls itself a Mac. */
export const isHandheld = (): boolean =>
  navigator.maxTouchPoints > 0 && /android|iphone|ipad|macintosh/i.test(navigator.userAgent);

/** How this program introduces itself when someone signs in or pays. */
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
