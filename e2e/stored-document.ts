import type { Program } from './harness';

/** Returns the stored document of a project, or an empty string before the first save. */
export const storedDocument = ({ shop }: Program, albumCode: string): string =>
  shop.database.get<{ document: string }>('select document from projects where albumCode = ?', albumCode)?.document ??
  '';
