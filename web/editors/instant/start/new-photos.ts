/*
 * Puts a question with two buttons to the customer through the session's `ask`, and turns the
 * answer into a yes or no.
 */
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Asks whether to place newly added photos automatically. */
export async function mayPlaceNewPhotos({ ask }: Pick<ProjectSession, 'ask'>): Promise<boolean> {
  const answer = await ask({
    title: 'se.modal.confirmation_action_header_title_text',
    text: 'se.modal.confirmation_action_body_text',
    buttons: [
      { answer: 'manual', text: 'se.modal.confirmation_action_manual_button' },
      { answer: 'automatic', text: 'se.modal.confirmation_action_automatic_button' },
    ],
  });
  // Anything but `automatic` counts as no.
  return answer === 'automatic';
}
