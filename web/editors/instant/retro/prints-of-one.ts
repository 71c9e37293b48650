/*
 * Adds retro prints, with photos or empty, and decides whether a dropped photo becomes a new
 * print. Both functions that add prints describe the longer project as a function of the current
 * one and hand it to `changeLength`. Only if that succeeds do they call `showChanged` with the
 * project from before. A question that is closed without an answer adds nothing.
 */
import { printCount } from '#web/document/changes';
import { oneForEach, withNextPages } from '#web/document/layout/automatic/one-for-each';
import { hasNoPhoto } from '#web/document/pages/own-work';
import type { PhotoRecord } from '#web/document/photo-record';
import { mostPrints } from '#web/document/prints/prints';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { changeLength } from '#web/editors/shared/pages/asked-changes';
import { layoutOptions } from '#web/editors/shared/pages/box-photos';
import { showChanged } from '#web/editors/shared/pages/page-commands';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Retro prints have one photo each, and come in fixed numbers. */

export const isRetro = ({ product }: ProjectSession): boolean => productKind(product().preview) === 'RETRO';

/**
 * Adds a print for each photo, starting with the open print. Asks whether photos that already have a print should be
 * printed again.
 */
export async function addPrintsOfEach(
  session: ProjectSession,
  photos: readonly PhotoRecord[],
  group?: object,
): Promise<void> {
  const { editor, context, view, ask } = session;
  const unprinted = photos.filter(({ Image }) => !session.photos.uses().has(Image));
  const again = photos.length - unprinted.length;
  // Asks only if the photos are mixed: of 5 photos with 2 already printed, `again` is 2 and 3 are
  // new. If all or none of them have a print, there is nothing to choose and all are added.
  const answer =
    again && unprinted.length
      ? await ask({
          title: 'se.modal.add_used_image_confirmation_title',
          text: 'se.modal.add_used_image_confirmation_discription_text',
          values: { value1: again },
          buttons: [
            { answer: 'news', text: 'se.modal.add_used_image_confirmation_cancel_cta' },
            { answer: 'all', text: 'se.modal.add_print_used_image_ok_cta' },
          ],
        })
      : 'all';
  if (!answer) return;
  const wanted = answer === 'all' ? photos : unprinted;
  // A function, because it runs twice: first as a trial that shows which photos find no place,
  // then within `changeLength` to make the change.
  const printed = (project: Project) => oneForEach(project, wanted, context(), layoutOptions(session), view.page());
  const { left } = printed(editor.project());
  // With 12 wanted photos and 4 left over, 8 can be added, and the question below names that
  // number. At 0 a message takes the place of the question.
  const count = wanted.length - left.length;
  if (!count)
    return session.toasts.info('se.toaster.retro_max_page_exceed_unable_to_add', {
      value1: printCount(editor.project()),
    });
  const isEnough =
    !left.length ||
    (await ask({
      title: 'se.modal.autofill_max_reached_title',
      text: 'se.modal.autofill_max_reached_description',
      values: { value1: count },
      buttons: [
        { answer: 'no', text: 'se.modal.autofill_max_reached_cancel_cta' },
        { answer: 'add', text: 'se.modal.autofill_max_reached_ok_cta' },
      ],
    })) === 'add';
  // Read after the questions, so that `showChanged` gets the project as it was just before the
  // change, even if it changed while a question was open.
  const before = editor.project();
  if (isEnough && (await changeLength(session, 'add_image', (project) => printed(project).project, { group })))
    showChanged(session, before);
}

/** Adds empty prints up to the next quantity that can be ordered. */
export async function addEmptyPrints(session: ProjectSession): Promise<void> {
  const before = session.editor.project();
  const longer = (project: Project) => withNextPages(project, session.context(), layoutOptions(session));
  if (await changeLength(session, 'add_page', longer)) showChanged(session, before);
}

export const canAddPrints = ({ editor, product }: ProjectSession): boolean => {
  const count = printCount(editor.project());
  // There must be a quantity above the present count that is still within the limit. With
  // quantities of 10, 20 and 30 and a limit of 20, this is true at 10 prints and false at 20, as
  // 30 is too many.
  return product().pageRange.some((each) => each > count && each <= mostPrints(product()));
};

/**
 * Decides what happens to a photo dropped on another one. It replaces that photo, but for a retro print the customer
 * can choose to add another print.
 */
export async function replaceOrPrint(session: ProjectSession): Promise<'add' | 'replace' | undefined> {
  if (!isRetro(session)) return 'replace';
  // An empty print can still take the photo, so both have to be missing: a larger quantity and a
  // print without a photo. When full, the question offers only to replace.
  const isFull = !canAddPrints(session) && !session.editor.project().pages.some(hasNoPhoto);
  return session.ask({
    title: 'se.modal.confirmation_image_replace_or_create_new_retro_title_text',
    text: isFull ? 'se.retro.drop_full_text' : 'se.retro.drop_text',
    values: { value1: session.pageCount() },
    buttons: [
      ...(isFull ? [] : [{ answer: 'add', text: 'se.retro.new_print_button' } as const]),
      { answer: 'replace', text: 'se.retro.replace_button' },
    ],
  });
}
