import { atMost } from '#web/core/at-most';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { loadStyle } from '#web/core/load-once';
import type { PageObject } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';
import { forgetSizes } from './text-layout';

/** A face that can't be had by then is replaced by the browser's own, and used when it comes. */
const PATIENCE_MS = 8000;

const known = new Map<string, Promise<void>>();
const ready = new Set<string>();

/** Faces that these objects are set in. */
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

/** Fetches the faces of these objects; answers whether any has come since their lines may have been measured. */
export const loadFaces = (objects: readonly PageObject[]): Promise<boolean> => loadFaceNames(facesOf(objects));

export async function loadFaceNames(faces: Iterable<string>): Promise<boolean> {
  const missing = [...faces].filter((face) => !ready.has(face));
  if (!missing.length) return false;
  await atMost(PATIENCE_MS, Promise.all(missing.map(loadFace)));
  return missing.some((face) => ready.has(face));
}

/** The shop's list of faces; the browser fetches those that are used. Without it its own have to do. */
export const loadFaceSheet = (): Promise<void> =>
  loadStyle(`${EnvironmentConfig.RESOURCE_URL_AMAZON}fonts/faces.css`).catch(() => undefined);

function loadFace(face: string): Promise<void> {
  let loading = known.get(face);
  if (!loading) {
    const coming = loadFaceSheet().then(() => document.fonts.load(`16px "${face}"`));
    loading = coming.then(
      (faces) => {
        ready.add(face);
        // None: the browser's own face of that name, or its replacement, was measured rightly.
        if (faces.length) forgetSizes(face);
      },
      // Asked again when the next page needs it.
      () => void known.delete(face),
    );
    known.set(face, loading);
  }
  return loading;
}
