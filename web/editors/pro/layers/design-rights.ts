import { isLocked, type PageObject } from '#web/document/project';
import { locked, unlocked } from '#web/editors/shared/objects/locking';

/** A permission that a designer sets for customers who use the page as a design. */
export interface DesignRight {
  /** Text keys of the short name and its explanation, among the texts for saving designs. */
  readonly text: string;
  readonly hint: string;
  readonly applies: (object: PageObject, editorType: string) => boolean;
  readonly isOn: (object: PageObject) => boolean;
  readonly set: (object: PageObject, isOn: boolean) => PageObject;
}

const isOneOf =
  (...kinds: readonly PageObject['elementType'][]) =>
  ({ elementType }: PageObject): boolean =>
    kinds.includes(elementType);

export const designRights: readonly DesignRight[] = [
  {
    text: 'object_lock',
    hint: 'object_lock_tooltip',
    applies: isOneOf('text', 'image', 'clipart'),
    isOn: isLocked,
    // A designer who unlocks an object doesn't change whether customers may unlock it.
    set: (object, isOn) => (isOn ? locked(object) : { ...unlocked(object), mayBeUnlocked: object.mayBeUnlocked }),
  },
  {
    text: 'object_allow_unlock',
    hint: 'object_allow_unlock_tooltip',
    applies: isLocked,
    isOn: ({ mayBeUnlocked }) => mayBeUnlocked !== false,
    set: (object, isOn) => ({ ...object, mayBeUnlocked: isOn ? undefined : false }),
  },
  {
    text: 'content_lock',
    hint: 'content_lock_tooptip',
    applies: isOneOf('text', 'image', 'overlay', 'background'),
    isOn: ({ isContentLockedByDesign }) => !!isContentLockedByDesign,
    // Locking the content also locks the frame, because the visible part would change with the frame.
    set: (object, isOn) => {
      if (!isOn) return { ...object, isContentLockedByDesign: undefined };
      return { ...(object.elementType === 'background' ? object : locked(object)), isContentLockedByDesign: true };
    },
  },
  {
    text: 'content_allow_unlock',
    hint: 'content_allow_unlock_tooltip',
    applies: () => true,
    isOn: ({ mayContentBeUnlocked }) => mayContentBeUnlocked !== false,
    set: (object, isOn) => ({ ...object, mayContentBeUnlocked: isOn ? undefined : false }),
  },
  {
    text: 'printable_text',
    hint: 'printable_text_tooltip',
    applies: isOneOf('text'),
    isOn: (object) => 'isPT' in object && !!object.isPT,
    set: (object, isOn) => ({ ...object, isPT: isOn }) as PageObject,
  },
  {
    text: 'allow_bubble',
    hint: 'allow_bubble_tooltip',
    applies: (_, editorType) => editorType === 'INPAGE',
    isOn: ({ hasHint }) => hasHint !== false,
    set: (object, isOn) => ({ ...object, hasHint: isOn }),
  },
];

/** The purposes that a text of a design can have. Layouts and forms refer to them. */
export const textTypes: readonly string[] = [
  'normal',
  'title',
  'firstname',
  'lastname',
  'fullname',
  'date',
  'location',
  'street',
  'number',
  'zip',
  'phone',
  'email',
  'web',
  'occasion',
  'header_1',
  'header_2',
  'header_3',
  'subheader_1',
  'subheader_2',
  'subheader_3',
  'paragraph_1',
  'paragraph_2',
  'paragraph_3',
].map((type) => `type_${type}`);
