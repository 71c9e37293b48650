import type { Known } from '#web/document/layout/automatic/choosing/choose-photos';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Project } from '#web/document/project';
import { hasOwnDate } from '#web/photos/intake/photo-date';
import type { PhotoStore } from '#web/photos/photo-store';
import { analysePhotos } from '#web/photos/pictures/analyse-photos';
import type { ProjectSession } from '../project-session';

/** Analyses photos and stores the results in their records, so that each photo is analysed only once. */
export async function ensureAnalysed(
  { pictures, photos }: ProjectSession,
  wanted: readonly PhotoRecord[],
  tell?: (done: number, total: number) => void,
  signal?: AbortSignal,
): Promise<Known> {
  const known = await analysePhotos(pictures, wanted, tell, signal);
  photos.updateAll(new Map([...known].map(([image, analysis]) => [image, { analysis }])));
  return known;
}

/** A photo without a capture date of its own has the date of its file, which says nothing. It gets an empty date. */
export const withOwnDate = (photo: PhotoRecord): PhotoRecord =>
  hasOwnDate(photo) ? photo : { ...photo, imageDate: '' };

/** The photos that automatic designs may use: those of the project, except the ones that the customer has removed. */
export const photosToDesign = (
  { editor, photos, wish }: Pick<ProjectSession, 'editor' | 'photos' | 'wish'>,
  project: Pick<Project, 'photos'> = editor.project(),
): readonly PhotoRecord[] => photosFor(project, photos).filter(({ Image }) => !wish().removed?.has(Image));

/** The photos of a project with their own dates, except those that failed to upload. */
export const photosFor = (project: Pick<Project, 'photos'>, photos: PhotoStore): readonly PhotoRecord[] =>
  photos
    .of(project)
    .filter(({ upload }) => upload !== 'failed')
    .map(withOwnDate);
