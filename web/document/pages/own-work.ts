import { photoOn } from '../changes';
import { isOrnament } from '../designs/dress-alike';
import { isEmptyHolder, type Page, type PageObject } from '../project';
import { isPrinted } from '../texts/is-printed';

/**
 * Whether an object shows something of the customer's, such as a photo, words or a sticker. Pages with such an object
 * aren't removed without a question.
 */
export const isOwnWork = (object: PageObject): boolean =>
  object.elementType === 'text'
    ? isPrinted(object)
    : !isOrnament(object) && !isEmptyHolder(object) && object.elementType !== 'calendar-grid';

export const isBlankPage = ({ objects }: Page): boolean => !objects.some(isOwnWork);

/** Whether a page shows no photo, not even as its background. It may have words. */
export const hasNoPhoto = ({ objects }: Page): boolean => !objects.some(photoOn);
