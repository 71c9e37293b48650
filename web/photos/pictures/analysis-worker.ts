import { answerTasks } from '#web/core/worker-tasks';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import type { Size } from '#web/document/project';
import type { AnalysisTask } from './analyse-photos';
import { analysePixels, JUDGED_SIDE } from './analysis';
import { decode } from './decode';
import { pixelsOf } from './pixels';

answerTasks(analyse);

async function analyse({ address, size }: AnalysisTask): Promise<PhotoAnalysis> {
  const load = async () => {
    const reply = await fetch(address, { signal: AbortSignal.timeout(60_000) });
    if (!reply.ok) throw new Error(`${reply.status} ${address}`);
    return reply;
  };
  const picture = await decodeSmall(await load(), size).catch(async () =>
    createImageBitmap(await (await load()).blob()),
  );
  return analysePixels(pixelsOf(picture));
}

/** Decodes a photo only as large as needed, which takes a fraction of the time for its full size. */
function decodeSmall({ body, headers }: Response, { width, height }: Size): Promise<ImageBitmap> {
  // The picture may be stored on its side, so either side can be the shorter one.
  const shorter = (JUDGED_SIDE * Math.min(width, height)) / Math.max(width, height) || JUDGED_SIDE;
  // Decodes in twice the needed size, because a picture decoded in its final size looks sharper than it is.
  const side = Math.ceil(2 * shorter);
  const type = headers.get('content-type') ?? 'image/jpeg';
  return decode({ data: body!, type, desiredWidth: side, desiredHeight: side });
}
