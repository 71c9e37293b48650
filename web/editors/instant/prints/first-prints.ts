import { changeFormat } from './print-tools';
import type { PrintsSession } from './prints-session';
import { type Start, StartDialog } from '../start/start-dialog';

/** The first photos of a project are there: answers whether it is filled with them, or by hand. */
export async function begin(session: PrintsSession, photoCount: number): Promise<boolean> {
  const formats = session.offered();
  const { productCode } = session.format()!;
  const start = await session.dialog<Start, StartDialog>(StartDialog, {}, (dialog) =>
    dialog.begin({ kind: 'print', name: session.projectName(), photoCount, formats, productCode }),
  );
  if (!start) return false;
  session.projectName.set(start.name || session.projectName());
  await changeFormat(session, start.productCode);
  return start.isFilled;
}
