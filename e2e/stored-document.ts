import type { Program } from './harness';

/** The pages of a project as the shop has them; empty before the first save. */
export const storedDocument = ({ shop }: Program, albumCode: string): string =>
  shop.database.get<{ document: string }>('select document from projects where albumCode = ?', albumCode)?.document ??
  '';
