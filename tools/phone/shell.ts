/*
 * Gives the program a `phoneShell` object that behaves like a phone app. Messages, photo access,
 * image choice and the back button are handled within the page, whereas the built-in browser, the
 * orientation and the exit are passed on through `askPhone`. Reports about the browser arrive as
 * `phone-` events on the window. The state lives in the document, so a reload asks for photo
 * access again.
 */
import { showQuestion } from '#host/chromium/desktop-ui';
import type { PermissionState, PhoneShell, PickedImage } from '#web/core/phone/phone-shell';

/** Runs before the program and simulates the phone app for it. */
declare global {
  interface Window {
    askPhone?: (operation: string, value?: unknown) => Promise<void>;
  }
}

const askPhone = window.askPhone!;
let photos: PermissionState = 'prompt';
let browserEvents = new AbortController();
/**
 * The controller itself serves as the listener's options, because `addEventListener` reads its
 * `signal`. Aborting it removes these listeners together, and a new controller must follow, since
 * listeners with an aborted signal are never added.
 */
const onBrowser = (name: string, listener: (url: string) => void): void =>
  addEventListener(`phone-${name}`, (event) => listener((event as CustomEvent<string>).detail), browserEvents);

const shell: PhoneShell = {
  platform: 'android',
  showToast(text) {
    const toast = Object.assign(document.createElement('output'), { textContent: text });
    toast.style.cssText = `position:fixed;inset:auto 1.5rem 3rem;z-index:2147483647;padding:0.75rem 1rem;border-radius:1.5rem;
      background:#333;color:#fff;font:14px system-ui;text-align:center`;
    document.body.append(toast);
    setTimeout(() => toast.remove(), 3500);
  },
  photoPermissions: async () => [photos],
  async requestPhotoPermissions() {
    const title = 'Allow access to photos?';
    const answer = await showQuestion({ title, message: '', buttons: ["Don't allow", 'Allow'], kind: 'question' });
    // The answer is the index of the pressed button, so 1 means "Allow" and any other result
    // counts as a refusal.
    photos = answer === 1 ? 'granted' : 'denied';
    return [photos];
  },
  /** Opens a file dialog in place of the phone's gallery. */
  pickImages() {
    const chooser = Object.assign(document.createElement('input'), { type: 'file', multiple: true, accept: 'image/*' });
    return new Promise((resolve) => {
      // A cancelled dialog gives an empty list, so the caller doesn't wait forever. If a chosen
      // file can't be read, the promise rejects.
      chooser.oncancel = () => resolve([]);
      chooser.onchange = () => resolve(Promise.all([...(chooser.files ?? [])].map(pickedImage)));
      chooser.click();
    });
  },
  settleBars: async () => {},
  onBackButton(listener) {
    addEventListener('keydown', (event) => {
      // Alt and the left arrow stand for the back button. The browser's own step back is
      // prevented, so that the listener alone decides what happens.
      if (!event.altKey || event.key !== 'ArrowLeft') return;
      event.preventDefault();
      listener(history.length > 1);
    });
  },
  exit: () => void askPhone('exit'),
  browser: {
    open: (options) => askPhone('open', options),
    close: () => askPhone('close'),
    onAddress: (listener) => onBrowser('address', listener),
    onClosed: (listener) => onBrowser('closed', listener),
    removeAllListeners() {
      browserEvents.abort();
      browserEvents = new AbortController();
    },
  },
  lockOrientation: (orientation) => askPhone('lock', orientation),
  unlockOrientation: () => askPhone('lock', 'any'),
};
window.phoneShell = shell;

const pickedImage = (file: File): Promise<PickedImage> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve({ name: file.name, type: file.type, data: reader.result as string });
    reader.onerror = () => reject(reader.error!);
    reader.readAsDataURL(file);
  });
