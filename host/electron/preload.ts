import { contextBridge, ipcRenderer } from 'electron';
import { makeBridge } from '../preload';

const origin = process.argv.find((arg) => arg.startsWith('--pages='))?.slice('--pages='.length);

// Only the program's own pages get the bridge, not a payment provider in the same window.
if (location.origin === origin) {
  const bridge = makeBridge(
    (operation, args) => ipcRenderer.invoke('host', operation, args),
    (listener) => ipcRenderer.on('host-event', (_event, name: string, value: unknown) => listener(name, value)),
  );
  contextBridge.exposeInMainWorld('desktopBridge', bridge);
}
