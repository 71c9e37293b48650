const code = ['cs.allow-jit', 'cs.allow-unsigned-executable-memory'];
const foreignCode = ['cs.disable-library-validation', 'cs.allow-dyld-environment-variables'];

/** What macOS lets the program do: as installed from a disk image, from the store, and as a child process of the latter. */
export const entitlements: Readonly<Record<string, string>> = {
  'entitlements/entitlements.plist': propertyList(false, [...code, ...foreignCode, 'network.client']),
  'entitlements/entitlements.mas.plist': propertyList(true, [
    // The page comes from a server of the program's own, which the sandbox would not let listen.
    'network.server',
    'network.client',
    'files.user-selected.read-write',
    'files.downloads.read-write',
    ...code,
    'device.audio-input',
    'print',
    'assets.movies.read-write',
    'assets.music.read-write',
    'assets.pictures.read-write',
    ...foreignCode,
  ]),
  'entitlements/entitlements.mas.inherit.plist': propertyList(true, ['inherit', ...code]),
};

function propertyList(isSandboxed: boolean, granted: readonly string[]): string {
  const entry = (key: string, value: boolean): string => `    <key>com.apple.security.${key}</key>\n    <${value}/>`;
  return `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
  <dict>
${[entry('app-sandbox', isSandboxed), ...granted.map((key) => entry(key, true))].join('\n')}
  </dict>
</plist>
`;
}
