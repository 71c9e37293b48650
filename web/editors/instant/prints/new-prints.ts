import { inject, Injectable } from '@angular/core';
import type { Arrival } from '#web/editors/shared/editor-kind';
import { ProjectSession } from '#web/editors/shared/project-session';
import { mayPlaceNewPhotos } from '../start/new-photos';
import { beginPrints } from './first-prints';
import { addPhotos } from './print-tools';

/** Which photos still are to become prints. */
@Injectable()
export class NewPrints {
  private readonly session = inject(ProjectSession);
  private printsAll = false;
  /** Photos that were there before, or about which the customer has decided. */
  private settled: ReadonlySet<string> = new Set();

  /** Another project has come, with photos of its own. */
  settle(images: readonly string[]): void {
    this.settled = new Set(images);
  }

  /** Photos that come during `take` are printed without a question, and so is all that is ticked in the library. */
  async printing(take: () => Promise<void>): Promise<void> {
    this.printsAll = true;
    await take().finally(() => (this.printsAll = false));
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
    // The photos may have been put in order meanwhile.
    const news = new Set(came);
    const wantedNow = editor.project().photos.filter((image) => news.has(image));
    await addPhotos(
      this.session,
      wantedNow.flatMap((image) => photos.photo(image) ?? []),
    );
  }
}
