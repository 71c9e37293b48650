/*
 * Supplies the settings and behaviour that an editor kind has unless it brings its own. The
 * `satisfies` clause at the end checks the object against EditorKind without widening its types,
 * and leaves name, offeredAs, commands and policy for each editor to define. The functions receive
 * the session as an argument, so the object holds no state and can be spread into several kinds.
 */
import { withOptionsOf } from '#web/projects/options-in-cart';
import type { EditorKind } from './editor-kind';
import { writeWords } from './objects/copies/copied-texts';

/** The defaults for most editors. */
export const usual = {
  menu: { object: [], page: [] },
  panels: [],
  beginsWithPanel: false,
  steps: [],

  alwaysLaysOut: false,
  laysOutExactly: false,
  writesBeside: false,
  takeWords: writeWords,
  pastesAround: false,
  meansOnlyPhoto: false,
  blursGround: false,
  packsTakeBorders: false,
  drawsMonths: false,
  minMembers: 1,
  dressPages() {},
  onProductRotated() {},

  expectsManyPhotos: false,
  knowsPhotosByTime: false,
  printsAtOnce: true,
  countsPrints: true,
  onPhotosAdded() {},
  onPhotosLost() {},
  // With a number in `full`, replacing is the only answer offered and the number goes into the
  // text. Without one, or with 0, the button for adding comes first.
  addOrReplace: ({ ask }, full) =>
    ask({
      title: full ? 'modal.replace_image' : 'modal.swap_image_msg',
      text: full ? 'lite.editor_add_replace_image_confirm.msg_max_photos' : 'modal.swap_image_text',
      values: { value1: full ?? 0 },
      buttons: [
        ...(full ? [] : [{ answer: 'add', text: 'modal.add_new_image' } as const]),
        { answer: 'replace', text: 'modal.replace_image' },
      ],
    }),
  designPages: () => undefined,
  shownUses: ({ photos }) => photos.uses(),
  resolutions: ({ product }) => product(),

  isForGuests: true,
  form: 'canvas',
  whole: async (_session, opened) => opened,
  asOrdered: ({ albumCode, product }, project, lines) => withOptionsOf(lines.get(albumCode()), project, product()),
  begin() {},
  savesItself: () => true,
  maySave: () => true,
  albums: ({ editor, context, projectName }) => [
    { project: editor.project(), context: context(), name: projectName() },
  ],
  async switchToCopy({ albumCode, router }, copy) {
    await router.navigateByUrl(router.url.replace(albumCode(), copy));
  },
  unmarkedFlaws: [],
  needsAllPhotos: false,
  ratesPhotos: false,
  confirmsOrder: false,
  showAlbum() {},
  /** Returns to the screen from which the customer came. */
  async leave({ isOver, router }) {
    if (isOver) return;
    const from = String(router.lastSuccessfulNavigation()?.previousNavigation?.finalUrl ?? '/');
    // The first part of the path: '/a/12?b=1' splits into '', 'a', '12' and 'b=1', so index 1
    // gives 'a'.
    const screenOf = (url: string) => url.split(/[/?]/)[1];
    // Going back to an address with the same first part would open this screen again, so the start
    // page is used instead.
    await router.navigateByUrl(screenOf(from) === screenOf(router.url) ? '/' : from);
  },
} satisfies Omit<EditorKind, 'name' | 'offeredAs' | 'commands' | 'policy'>;
