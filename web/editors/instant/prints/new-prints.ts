import { inject, Injectable } from '@angular/core';
import type { Arrival } from '#web/editors/shared/editor-kind';
import { ProjectSession } from '#web/editors/shared/project-session';
import { mayPlaceNewPhotos } from '../start/new-photos';
import { beginPrints } from './first-prints';
import { addPhotos } from './print-tools';

/** Decides which new photos become prints. */
@Injectable()
export class NewPrints {
  private readonly session = inject(ProjectSession);
  /** How many calls of `printing` haven't ended. */
  private printsAll = 0;
  /** Photos that were in the project from the start, or that the customer was already asked about. */
  private settled: ReadonlySet<string> = new Set();

  /** Marks the photos of a newly opened project as known, so that the customer isn't asked about them. */
  settle(images: readonly string[]): void {
    this.settled = new Set(images);
  }

  /** Prints all photos that arrive during `take`, including those ticked in the library, without asking. */
  async printing(take: () => Promise<void>): Promise<void> {
    this.printsAll++;
    await take().finally(() => this.printsAll--);
  }

  async came({ ticked = [] }: Arrival): Promise<void> {
    const { editor, photos, saves } = this.session;
    const wanted = new Set(this.printsAll ? ticked.map(({ Image }) => Image) : []);
    const isNew = (image: string) => !this.settled.has(image) || wanted.has(image);
    const came = editor.project().photos.filter((image) => isNew(image) && photos.photo(image));
    this.settled = new Set([...this.settled, ...came]);
    if (!came.length) return;
    const isFirst = saves.isNew && !editor.project().pages.length;
    const mayPrint =
      this.printsAll || (isFirst ? await beginPrints(this.session, came) : await mayPlaceNewPhotos(this.session));
    if (!mayPrint) return;
    // The customer may have changed the order of the photos in the dialog.
    const added = new Set(came);
    const wantedNow = editor.project().photos.filter((image) => added.has(image));
    await addPhotos(
      this.session,
      wantedNow.flatMap((image) => photos.photo(image) ?? []),
    );
  }
}
