import type { Movements } from './movements';
import { placeOf } from './places';
import { turn } from './turns';
import type { Wardrobe } from './wardrobe';

/** A book or a calendar whose pages turn: all of them, on the few leaves that its model has. */
export class Leaves {
  page = 0;
  /** The place of the model that shows the page. */
  private place = 0;
  /** The places at which the book has been open since it last lay still. */
  private passed: readonly number[] = [];

  /** How many pages the model shows: with fewer than four leaves, none can stand for another. */
  readonly pages: number;

  constructor(
    private readonly movements: Movements,
    private readonly wardrobe: Wardrobe,
    pages: number,
  ) {
    this.pages = movements.count < 4 ? Math.min(pages, movements.count) : pages;
  }

  /** Lies open at a page, without a movement to be seen. */
  openAt(page: number): void {
    this.page = page;
    this.moveTo(placeOf(page, this.pages, this.movements.count));
    this.rest();
  }

  /** The pages that may be seen next, the open one first; and the cover, which is never far. */
  get near(): readonly number[] {
    const near = [0, -1, 1, 2, -2].map((step) => this.page + step);
    return [...new Set([...near, 0])].filter((page) => page >= 0 && page < this.pages);
  }

  /** Answers how long the first leaf takes. */
  turnTo(page: number): number {
    const { pages, movements, wardrobe } = this;
    const placeFor = (each: number) => placeOf(each, pages, movements.count);
    const way = page > this.page ? 1 : -1;
    let place = placeFor(page);
    if (Math.abs(page - this.page) === 1 || (place - this.place) * way <= 0) {
      // While others still turn, the next leaf goes on from them. The covers are never taken for one.
      const next = this.place + way;
      const isEnd = page === 0 || page === pages - 1;
      const goesOn = movements.isPlaying && !isEnd && next > 0 && next < movements.count - 1;
      if (!goesOn) this.moveTo(placeFor(Math.max(page, this.page)) - (way > 0 ? 1 : 0));
      place = this.place + way;
    }
    const plays = turn(this.place, place);
    [this.page, this.place] = [page, place];
    this.passed = [...this.passed, place];
    wardrobe.show(page, place);
    wardrobe.openAt(this.passed);
    return movements.play(plays);
  }

  /** Shows the open page at another place: nobody sees which leaf it is. */
  private moveTo(place: number): void {
    if (place === this.place) return;
    this.movements.stop();
    this.movements.put(place);
    this.wardrobe.show(this.page, place);
    this.place = place;
    this.passed = [place];
  }

  /** What lies hidden takes neither time nor memory. */
  rest(): void {
    if (this.movements.isPlaying) return;
    this.passed = [this.place];
    this.wardrobe.openAt(this.passed);
    this.wardrobe.keep(this.near);
  }
}
