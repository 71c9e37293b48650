import { printable } from '#web/canvas/texts/printable';
import { textSize } from '#web/canvas/texts/text-layout';
import { withPage } from '#web/document/changes';
import { styleNewText } from '#web/document/designs/packs/apply-pack';
import type { Pack } from '#web/document/designs/packs/read-pack';
import { addRoleText } from '#web/document/layout/add-role-text';
import { productKind } from '#web/document/product-traits';
import type { Page, Text } from '#web/document/project';
import { captionOf, newCaption, textsOf } from '#web/document/texts/text-roles';
import { openPlace } from '#web/editors/shared/layouts/layout-tools';
import { hasWords, writeWords } from '#web/editors/shared/objects/copies/copied-texts';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import { selectedPhoto } from '#web/editors/shared/photos/photo-tools';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { textInLayout } from '#web/editors/shared/texts/add-text';

/** The text roles for which pages have a place, with their text keys in the dock. */
export const roles = [
  { role: 'heading', text: 'se.editor.heading_text_open_modal_button' },
  { role: 'body', text: 'se.editor.body_text_open_modal_button' },
  { role: 'footer', text: 'se.editor.footer_text_open_modal_button' },
] as const;

/**
 * Adds a text with a role to the open side and selects it, so that the customer can type. `words` are its content, if
 * already known.
 */
export function addRole(session: ProjectSession, role: (typeof roles)[number]['role'], pack?: Pack, words = ''): void {
  const { editor, toasts, layouts, context } = session;
  editor.settle();
  const place = openPlace(session);
  if (!place) return toasts.info('se.boxes.select_first');
  const automatic = { layouts: layouts(), random: Math.random, measure: textSize };
  const page = addRoleText(place, role, context().newText, automatic);
  if (typeof page === 'string') return toasts.info(`toaster.${page === 'no_layout' ? 'layout_not_changed' : page}`);
  const known = new Set(place.page.objects.map(({ elementId }) => elementId));
  const added = page.objects.find(
    (object): object is Text => object.elementType === 'text' && !known.has(object.elementId),
  );
  if (added) put(session, page, added, pack, words);
}

/** Puts a page with a new text into the project, and applies the project's design to the text. */
function put({ editor }: ProjectSession, page: Page, added: Text, pack?: Pack, words = ''): void {
  const others = page.objects.filter(({ elementId }) => elementId !== added.elementId);
  const text = styleNewText(added, { ...page, objects: others }, editor.project(), pack);
  const written = { ...text, text: printable(words, text) };
  editor.change('objectadd', (project) =>
    withPage(project, page.id, () => ({ ...page, objects: [...others, written] })),
  );
  editor.selection.set([added.elementId]);
}

/**
 * Puts pasted words into the selected text, or into a new footer on the open side. If the side already has a footer,
 * they become a body text. On a retro print, which has one text, they never replace words that aren't selected.
 */
export function takeWords(session: ProjectSession, words: string): boolean {
  if (writeWords(session, words)) return true;
  if (productKind(session.product().preview) === 'RETRO') {
    addPrintText(session, session.get(PackStore).pack.value(), words);
    return hasWords(session) || writeWords(session, words);
  }
  const place = openPlace(session);
  const isTaken = !!place && textsOf(place.page, place.side, place.product, 'footer').length > 0;
  addRole(session, isTaken ? 'body' : 'footer', session.get(PackStore).pack.value(), words);
  return true;
}

/** Adds a caption across the lower edge of the selected photo, or selects its existing caption. */
export function addCaption(session: ProjectSession, pack?: Pack): void {
  const { editor, context } = session;
  const [page, photo] = [editor.page(), selectedPhoto(session)];
  if (!page || !photo) return;
  const caption = captionOf(page, photo);
  if (caption) return editor.selection.set([caption.elementId]);
  put(session, page, newCaption(photo, context().newText, session.product()), pack);
}

/** Adds the text of a retro print where its layout has a place for one, or selects the existing text. */
export function addPrintText(session: ProjectSession, pack?: Pack, words = ''): void {
  const { editor } = session;
  editor.settle();
  const place = openPlace(session);
  const there = place?.page.objects.find(({ elementType }) => elementType === 'text');
  if (there) return editor.selection.set([there.elementId]);
  const text = place && textInLayout(session, place);
  if (text) put(session, place.page, { ...text, textType: 'body' }, pack, words);
}
