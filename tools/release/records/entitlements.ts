const code = ['cs.allow-jit', 'cs.allow-unsigned-executable-memory'];
const foreignCode = ['cs.disable-library-validation', 'cs.allow-dyld-environment-variables'];

/**
 * The entitlements of the program on macOS: installed from a disk image, from the App Store, and for the child
 * processes of the App Store version.
 */
export const entitlements: Readonly<Record<string, string>> = {
  'entitlements/entitlements.plist': propertyList(false, [...code, ...foreignCode, 'network.client']),
  'entitlements/entitlements.mas.plist': propertyList(true, [
    // The sandbox only lets the program run its local server, which serves the page, with this entitlement.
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
