/*
 * Watches the project for photos behind calendar grids and hands those without a known brightness
 * to ensureAnalysed(). The effect runs again when the signals it reads change, and `seen` keeps it
 * from asking twice for an image, even if the first analysis brought no brightness.
 */
import { effect, untracked } from '@angular/core';
import { below, groundBehind } from '#web/document/designs/readable-texts';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Page } from '#web/document/project';
import { ensureAnalysed } from '../auto-design/look-at';
import type { ProjectSession } from '../project-session';

/**
 * Analyses photos behind months as soon as they are there, because their brightness decides the colours of the dates.
 */
export function lookBehindMonths(session: ProjectSession): void {
  const seen = new Set<string>();
  effect(() => {
    if (!session.view.hasShown()) return;
    const isNew = ({ Image, analysis }: PhotoRecord) => analysis?.brightness === undefined && !seen.has(Image);
    const photos = session.editor
      .project()
      .pages.flatMap(photosBehindMonths)
      .flatMap((image) => session.photos.photo(image) ?? [])
      .filter(isNew);
    if (!photos.length) return;
    for (const { Image } of photos) seen.add(Image);
    // Signals read during the analysis mustn't become dependencies of this effect, or they would
    // trigger it too.
    untracked(() => void ensureAnalysed(session, photos));
  });
}

const photosBehindMonths = ({ objects }: Page): readonly string[] =>
  objects.flatMap((object) => {
    // Yields no name for other objects, or if the ground isn't an object with an image.
    const ground = object.elementType === 'calendar-grid' && groundBehind(object, below(object, objects));
    return (typeof ground === 'object' && ground.currentImageName) || [];
  });
