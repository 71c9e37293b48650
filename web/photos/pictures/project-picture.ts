import type { ProjectListEntry } from '#web/api/records/projects';
import { EnvironmentConfig } from '#web/core/edition/environment';

const { THUMB_BUCKET } = EnvironmentConfig;

/** Products whose projects are pictured by their front. */
export const withFrontCover: readonly string[] = [
  ...['ALBUMBOOK-PRO-LINE', 'PHOTOBOOK', 'PHOTOBOOK-', 'RINGBOOK', 'SOFTBOOK', 'SOFTBOOK-'],
  ...['ALBUMBOOK', 'MINIBOOK', 'WALLCALENDAR', 'DESKCALENDAR'],
];

/** Where the picture of a stored project lies. A saved change keeps that place: its time, or a later one, brings the new picture. */
export function projectPicture({
  preview,
  albumCode,
  lastUpdateDate,
}: Pick<ProjectListEntry, 'preview' | 'albumCode' | 'lastUpdateDate'>): string {
  const file = withFrontCover.includes(preview) ? 'frontcover' : '1';
  return `${EnvironmentConfig.RESOURCE_URL_AMAZON}${THUMB_BUCKET}${albumCode}/Thumb/${file}.jpg?${encodeURIComponent(lastUpdateDate)}`;
}
