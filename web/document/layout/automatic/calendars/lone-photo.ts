import type { ProjectContext } from '../../../context';
import { withPackColour } from '../../../designs/packs/apply-pack';
import { isGrey, mixed } from '../../../designs/packs/palette';
import { isFilled, type Page } from '../../../project';
import type { Layout } from '../../layout-index';
import { standsAlone, type MonthFrame } from '../planning/beside-month';

/**
 * Gives the page of a month a pale colour of its photo if that stands alone between two margins, as a portrait photo
 * above a family planner does: on white, the page looks unfinished. The colour goes again with the photo of the former
 * page. Other backgrounds stay.
 */
export function withGroundForLone(
  page: Page,
  former: Page,
  layout: Layout,
  frame: MonthFrame,
  { photo }: Pick<ProjectContext, 'photo'>,
): Page {
  const coloursOf = ({ objects }: Page) =>
    objects.filter(isFilled).flatMap(({ currentImageName }) => {
      const { dominantColors: colours = [] } = (currentImageName && photo(currentImageName)?.analysis) || {};
      const colour = colours.find((each) => !isGrey(each)) ?? colours[0];
      return colour ? [mixed(colour, '#ffffff', PALE)] : [];
    });
  const before = coloursOf(former);
  const isOurs = (fill = '') => before.includes(fill.toLowerCase());
  const objects = page.objects.filter((object) => object.elementType !== 'background' || !isOurs(object.fill));
  const bare = objects.length < page.objects.length ? { ...page, objects } : page;
  const [fill] = standsAlone(layout, frame) ? coloursOf(page) : [];
  const hasGround = objects.some(({ elementType }) => elementType === 'background' || elementType === 'overlay');
  return fill && !hasGround ? withPackColour(bare, 'spread', { fill, opacity: 1 }) : bare;
}

/** The share of white in the colour. */
const PALE = 0.75;
