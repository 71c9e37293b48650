import type { ProjectSession } from '#web/editors/shared/project-session';
import { type Start, StartDialog } from '../start/start-dialog';
import { PrintFormats } from './print-formats';
import { changeFormat } from './print-tools';

/**
 * Asks how to begin once the first photos have arrived. Returns whether to print them all, or leave the choice to the
 * customer.
 */
export async function beginPrints(session: ProjectSession, images: readonly string[]): Promise<boolean> {
  const { offered, shown } = session.get(PrintFormats);
  const { productCode } = shown()!;
  const start = await session.dialog<Start, StartDialog>(StartDialog, {}, (dialog) =>
    dialog.begin({ kind: 'print', name: session.projectName(), images, formats: offered(), productCode }),
  );
  if (!start) return false;
  session.projectName.set(start.name || session.projectName());
  await changeFormat(session, start.productCode);
  return start.isFilled;
}
