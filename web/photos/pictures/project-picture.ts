import type { ProjectListEntry } from '#web/api/records/projects';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { traitsOf } from '#web/document/product-traits';

const { THUMB_BUCKET } = EnvironmentConfig;

/** Where the picture of a stored project lies. A saved change keeps that place: its time, or a later one, brings the new picture. */
export function projectPicture({
  preview,
  albumCode,
  lastUpdateDate,
}: Pick<ProjectListEntry, 'preview' | 'albumCode' | 'lastUpdateDate'>): string {
  const file = traitsOf(preview).isPicturedByFront ? 'frontcover' : '1';
  return `${EnvironmentConfig.RESOURCE_URL_AMAZON}${THUMB_BUCKET}${albumCode}/Thumb/${file}.jpg?${encodeURIComponent(lastUpdateDate)}`;
}
