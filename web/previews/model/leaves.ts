import type { ModelMaterials } from './model-materials';
import type { Movements } from './movements';
import { placeOf } from './places';
import { turn } from './turns';

/** Turns the pages of a book or calendar. Shows all of them on the few leaves that its model has. */
export class Leaves {
  page = 0;
  /** Place of the model that shows the open page. */
  private place = 0;
  /** The places at which the book has been open since it last lay still. */
  private passed: readonly number[] = [];

  /** Number of pages that the model can show. With fewer than four leaves, no leaf can stand in for another. */
  readonly pages: number;

  constructor(
    private readonly movements: Movements,
    private readonly materials: ModelMaterials,
    pages: number,
  ) {
    this.pages = movements.count < 4 ? Math.min(pages, movements.count) : pages;
  }

  /** Opens the product at a page without a visible movement. */
  openAt(page: number): void {
    this.page = page;
    this.moveTo(placeOf(page, this.pages, this.movements.count));
    this.rest();
  }

  /** Pages that may be visible next, starting with the open one. Always includes the cover. */
  get near(): readonly number[] {
    const near = [0, -1, 1, 2, -2].map((step) => this.page + step);
    return [...new Set([...near, 0])].filter((page) => page >= 0 && page < this.pages);
  }

  /** Turns to a page. Returns the duration of the first leaf's movement. */
  turnTo(page: number): number {
    const { pages, movements, materials: wardrobe } = this;
    const placeFor = (each: number) => placeOf(each, pages, movements.count);
    const way = page > this.page ? 1 : -1;
    let place = placeFor(page);
    if (Math.abs(page - this.page) === 1 || (place - this.place) * way <= 0) {
      // While other leaves are still turning, the next leaf continues from them. The leaves of the covers are never
      // used for this.
      const next = this.place + way;
      const isEnd = page === 0 || page === pages - 1;
      const continues = movements.isPlaying && !isEnd && next > 0 && next < movements.count - 1;
      if (!continues) this.moveTo(placeFor(Math.max(page, this.page)) - (way > 0 ? 1 : 0));
      place = this.place + way;
    }
    const plays = turn(this.place, place);
    [this.page, this.place] = [page, place];
    this.passed = [...this.passed, place];
    wardrobe.show(page, place);
    wardrobe.openAt(this.passed);
    return movements.play(plays);
  }

  /** Shows the open page at another place of the model. This isn't noticeable, because all leaves look the same. */
  private moveTo(place: number): void {
    if (place === this.place) return;
    this.movements.stop();
    this.movements.put(place);
    this.materials.show(this.page, place);
    this.place = place;
    this.passed = [place];
  }

  /** Hides covered leaves and frees the pictures of distant pages, to save time and memory. */
  rest(): void {
    if (this.movements.isPlaying) return;
    this.passed = [this.place];
    this.materials.openAt(this.passed);
    this.materials.keep(this.near);
  }
}
