/**
 * A deleted project keeps its document until its owner's account is deleted. Orders print from it, and a window in
 * which the project is still open can save it again.
 */
export const projectTables = `
  create table if not exists projects (
    id integer primary key autoincrement,
    albumCode text not null unique,
    userId integer not null references users on delete cascade,
    projectName text not null,
    productCode text not null,
    appVersion text not null default '',
    document text not null default '',
    pageCount integer not null default 0,
    totalImages integer not null default 0,
    totalPrints integer not null default 0,
    coverCode text not null default '',
    paperCode text not null default '',
    themeCode text not null default '',
    photos text not null default '',
    related text not null default '[]',
    isMaster integer not null default 1,
    uploadInProgress text not null default 'No',
    clientSaveTime integer not null default 0,
    allowEdit text not null default 'No',
    allowDuplicate text not null default 'No',
    allowOrder text not null default 'No',
    textMessages text not null default '',
    created text not null,
    changed text not null,
    deleted text
  );
  create index if not exists projectsOfUser on projects (userId);`;

export interface StoredProject {
  readonly id: number;
  /** Code that identifies the project everywhere. The client that creates the project chooses it. */
  readonly albumCode: string;
  readonly userId: number;
  readonly projectName: string;
  readonly productCode: string;
  /** The client that last saved the project. */
  readonly appVersion: string;
  /** Empty until the first save of pages. */
  readonly document: string;
  readonly pageCount: number;
  readonly totalImages: number;
  readonly totalPrints: number;
  readonly coverCode: string;
  readonly paperCode: string;
  readonly themeCode: string;
  /** Comma-separated ids or stored names of the project's photos. */
  readonly photos: string;
  /** The other formats of a print order: JSON of `{AlbumId, productCode}`. */
  readonly related: string;
  /** 0 for a format that belongs to another project's print order. */
  readonly isMaster: number;
  readonly uploadInProgress: string;
  /** Unix seconds at which the client that has the project open took it over. */
  readonly clientSaveTime: number;
  readonly allowEdit: string;
  readonly allowDuplicate: string;
  readonly allowOrder: string;
  readonly textMessages: string;
  readonly created: string;
  readonly changed: string;
  readonly deleted: string | null;
}
