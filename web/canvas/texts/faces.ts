import { EnvironmentConfig } from '#web/core/edition/environment';
import { loadStyle } from '#web/core/load-once';
import { withTimeout } from '#web/core/with-timeout';
import type { PageObject } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';
import { forgetSizes } from './text-layout';

/** If a font takes longer, the browser's own font replaces it until it arrives. */
const PATIENCE_MS = 8000;

const known = new Map<string, Promise<void>>();
const ready = new Set<string>();

/** The fonts that these objects use. */
function facesOf(objects: readonly PageObject[]): Set<string> {
  const faces = new Set<string>();
  for (const object of objects) {
    if (object.elementType !== 'text') continue;
    faces.add(fontFace(object));
    for (const line of Object.values(object.styles ?? {})) {
      for (const { fontFamily } of Object.values(line)) if (typeof fontFamily === 'string') faces.add(fontFamily);
    }
  }
  return faces;
}

/** Loads the fonts of these objects. Returns whether any of them has arrived since the texts may have been measured. */
export const loadFaces = (objects: readonly PageObject[]): Promise<boolean> => loadFaceNames(facesOf(objects));

export async function loadFaceNames(faces: Iterable<string>): Promise<boolean> {
  const missing = [...faces].filter((face) => !ready.has(face));
  if (!missing.length) return false;
  await withTimeout(PATIENCE_MS, Promise.all(missing.map(loadFace)));
  return missing.some((face) => ready.has(face));
}

/** Loads the shop's list of fonts, from which the browser loads those in use. Without it, the browser uses its own. */
export const loadFaceSheet = (): Promise<void> =>
  loadStyle(`${EnvironmentConfig.RESOURCE_URL_AMAZON}fonts/faces.css`).catch(() => undefined);

function loadFace(face: string): Promise<void> {
  let loading = known.get(face);
  if (!loading) {
    const coming = loadFaceSheet().then(() => document.fonts.load(`16px "${face}"`));
    loading = coming.then(
      (faces) => {
        ready.add(face);
        // Without loaded files, the browser uses its own font of that name or a replacement, and has already measured
        // that correctly.
        if (faces.length) forgetSizes(face);
      },
      // The font is requested again when the next page needs it.
      () => void known.delete(face),
    );
    known.set(face, loading);
  }
  return loading;
}
