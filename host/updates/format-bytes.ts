/**
 * Writes a byte count in steps of 1024, with at most one decimal place.
 */
const units = ['B', 'KB', 'MB', 'GB', 'TB'];

/** "1.5 KB" for 1536. */
export function formatBytes(bytes: number): string {
  // Written as a negation so that NaN also gives "0 B".
  if (!(bytes > 0)) return '0 B';
  const step = Math.min(Math.max(Math.floor(Math.log(bytes) / Math.log(1024)), 0), units.length - 1);
  return `${Number((bytes / 1024 ** step).toFixed(1))} ${units[step]}`;
}
