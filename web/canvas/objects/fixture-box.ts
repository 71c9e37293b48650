import { FabricObject } from 'fabric';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { Fixture } from '#web/document/pages/fixtures';
import { type PageObject, type Size, SPINE_TEXT } from '#web/document/project';
import type { Drawable } from '#web/photos/pictures/drawable';
import { NoPicture, type Pictures } from '#web/photos/pictures/pictures';

/** Addresses of pictures that don't exist, so that none is requested twice. Not every product has every picture. */
const absent = new Set<string>();

/** Draws what the product itself adds to a page: spine, logos, cut line and rings. None of it can be selected. */
export class FixtureBox extends FabricObject {
  static override type = 'FixtureBox';
  declare private fixtures: readonly Fixture[];
  declare private pictures: Map<Fixture, Drawable>;

  constructor() {
    super({ strokeWidth: 0, objectCaching: false, selectable: false, evented: false, hasControls: false });
    this.fixtures = [];
    this.pictures = new Map();
  }

  get drawables(): Iterable<Drawable> {
    return this.pictures.values();
  }

  /** Shows fixtures on a page. Resolves when their pictures are loaded or have failed to load. */
  async show(fixtures: readonly Fixture[], page: Size, pictures: Pictures, pixelsPerCm: number): Promise<void> {
    this.set({ left: page.width / 2, top: page.height / 2, width: page.width, height: page.height });
    // Without updated corners, the canvas would take the object for out of view.
    this.setCoords();
    this.fixtures = fixtures;
    this.pictures = new Map();
    const loading = fixtures.map(async (fixture) => {
      if (!fixture.picture) return;
      const { folder, file } = fixture.picture;
      const longer = Math.max(fixture.width, fixture.height) * pixelsPerCm;
      const address = pictures.address({ kind: folder, name: file }, longer);
      if (absent.has(address)) return;
      try {
        const picture = pictures.peek(address) ?? (await pictures.load(address));
        if (this.fixtures === fixtures) this.pictures.set(fixture, picture);
      } catch (error) {
        // A failed connection doesn't mean that the picture is missing.
        if (error instanceof NoPicture) absent.add(address);
      }
    });
    await Promise.all(loading);
  }

  override _render(surface: CanvasRenderingContext2D): void {
    surface.translate(-this.width / 2, -this.height / 2);
    for (const fixture of this.fixtures) {
      surface.save();
      surface.globalAlpha *= fixture.opacity ?? 1;
      drawFixture(surface, fixture, this.pictures.get(fixture));
      surface.restore();
    }
  }
}

/** The colour of the cut line for brands whose own colour is red. */
const cutColours: Readonly<Record<string, string>> = { 'QY-AT': '#8F82CF' };

function drawFixture(surface: CanvasRenderingContext2D, fixture: Fixture, picture?: Drawable): void {
  const { left, top, width, height } = fixture;
  if (picture) {
    // Thin lines get lost otherwise, as the drawing is larger than the page on the screen.
    surface.imageSmoothingQuality = 'high';
    const shown = fixture.isCentred ? (height * picture.width) / picture.height : width;
    surface.drawImage(picture, left + (width - shown) / 2, top, shown, height);
  }
  if (fixture.fill) {
    surface.fillStyle = fixture.fill;
    surface.fillRect(left, top, width, height);
  }
  if (!fixture.stroke) return;
  surface.strokeStyle = (fixture.name === 'cut_area' && cutColours[EnvironmentConfig.oemCode]) || fixture.stroke;
  surface.lineWidth = fixture.lineWidth ?? 0;
  surface.setLineDash([...(fixture.dash ?? [])]);
  surface.strokeRect(left, top, width, height);
}

/** Returns objects in drawing order. The strip of the spine covers objects that reach onto it, but not its text. */
export function withFixtures<T>(records: readonly PageObject[], objects: readonly T[], under: T, over: T): T[] {
  const isSpine = (_: T, index: number) => records[index]!.name === SPINE_TEXT;
  return [...objects.filter((object, index) => !isSpine(object, index)), under, ...objects.filter(isSpine), over];
}

/** Whether a fixture is a line that only helps to design a page, and isn't part of it. */
export const isHelp = ({ name }: Fixture): boolean => ['cut_area', 'spine-area', 'midLine', 'ring_area'].includes(name);
