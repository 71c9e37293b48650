import { withTitleInDesign } from '../calendar/title';
import { mapPages } from '../changes';
import { styleOfFace } from '../texts/fonts';
import { coverHolder } from '../placement/placement';
import { Page, PageObject, Project, SPINE_TEXT } from '../project';
import { newBackground, newClipart, newHolder, newOverlay, newText } from '../templates';
import type { Design, DesignElement, DesignSheet } from './read-design';

/** Puts a theme's designs on all pages: its cover on the cover, the others in turn on the pages that follow. */
export function applyTheme(project: Project, themeId: string, designs: readonly Design[]): Project {
  const forCover = designs.find(({ isForCover }) => isForCover);
  const others = designs.filter(({ isForCover }) => !isForCover);
  // A card's design has a sheet for each of its pages.
  const isOneForAll = !!others[0] && !others[0].isSpread && others[0].sheets.length > 1;
  let next = 0;
  const designed = mapPages(project, (page, index) => {
    const design = page.kind === 'cover' ? forCover : others[isOneForAll ? 0 : next++ % others.length];
    return design ? applyDesign(page, design, index) : page;
  });
  return withTitleInDesign({ ...designed, design: { ...project.design, themeId } });
}

/**
 * The page with a design on it, which may have been made for another size. Its photo holders stay, unless the design
 * brings its own. `index` is the page's place, for designs with a sheet for each page.
 */
export function applyDesign(page: Page, { id, isSpread, hasHolders, sheets }: Design, index = 0): Page {
  const used = isSpread ? sheets : [sheets[Math.min(index, sheets.length - 1)]!];
  const objects = used.flatMap((sheet, half) =>
    sheet.elements.map((element) => placed(element, { page, sheet, isRight: half === 1 })),
  );
  const kept = page.objects.filter(
    (object) => object.name === SPINE_TEXT || !(isGround(object) || (hasHolders && object.elementType === 'image')),
  );
  return {
    ...page,
    idPageId: id,
    objects: [...objects.filter(isGround), ...kept, ...objects.filter((object) => !isGround(object))],
  };
}

const isGround = ({ elementType }: PageObject) => elementType === 'background' || elementType === 'overlay';

interface Place {
  readonly page: Page;
  readonly sheet: DesignSheet;
  readonly isRight: boolean;
}

function placed(element: DesignElement, { page, sheet, isRight }: Place): PageObject {
  const { type, src, w, h } = element;
  if (type === 'background' || type === 'overlay') {
    const side = element.is ? 'spread' : isRight ? 'right' : 'left';
    const ground = type === 'overlay' ? newOverlay(page, side, src) : { ...newBackground(page, side), fill: undefined };
    return { ...ground, ...coverHolder({ width: element.iw, height: element.ih }, ground), currentImageName: src };
  }
  const [across, down] = [page.width / sheet.width, page.height / sheet.height];
  // The right half's own corner lies before the fold by its bleed.
  const left = element.x + (isRight ? sheet.width / 2 - sheet.bleed : 0);
  const settings = { angle: element.a, ol: element.ol, cl: element.cl };
  if (type === 'image') {
    const box = { left: left * across, top: element.y * down, width: w * across, height: h * down };
    return { ...newHolder(box), ...settings, ...(element.sn && { sn: element.sn }) };
  }
  // What has a shape of its own keeps it, and stays where its middle was.
  const box = {
    left: (left + w / 2) * across - (w * down) / 2,
    top: element.y * down,
    width: w * down,
    height: h * down,
  };
  if (type === 'clipart') return { ...newClipart(src, box), ...settings };
  return {
    ...newText(element.pt, box),
    ...settings,
    ...styleOfFace(element.f),
    isPT: element.isPT,
    textType: element.text_type,
    fontSize: Math.floor(element.fs * down),
    fill: `#${element.fc}`,
    textAlign: element.textAlign,
  };
}
