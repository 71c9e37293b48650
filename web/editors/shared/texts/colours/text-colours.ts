import { mapObjects } from '#web/document/changes';
import type { Text } from '#web/document/project';
import { withColour, withGround } from '#web/document/texts/text-styles';
import { changePages } from '../../pages/asked-changes';
import { objectFilter, type Scope } from '../../pages/page-selection';
import type { ProjectSession } from '../../project-session';
import { restyle, selectedTexts } from '../text-tools';
import { TextWork } from '../text-work';

/** Whether the colour of the letters or of their background changes. */
export type ColourTarget = 'TEXTCOLOR' | 'BGCOLOR';

/** Colours the selected texts, those on the picked pages, or all texts. Without a colour, removes the background. */
export async function colourTexts(
  session: ProjectSession,
  target: ColourTarget,
  colour: string | undefined,
  scope: Scope = 'single',
): Promise<void> {
  const isLetters = target === 'TEXTCOLOR';
  // Letters without a colour would be invisible.
  if (isLetters && !colour) return;
  const change = (text: Text, range?: Parameters<typeof withColour>[2]) =>
    isLetters ? withColour({ ...text, textEffects: undefined }, colour!, range) : withGround(text, colour, range);
  if (isLetters) session.get(TextWork).look.update((look) => ({ ...look, fill: colour! }));
  if (scope === 'single') {
    if (!selectedTexts(session).length) return session.toasts.info('toaster.select_text_object');
    return restyle(session, isLetters ? 'text_color' : 'text_bg', change);
  }
  const meant = objectFilter(session, scope);
  if (!meant) return session.toasts.info('toaster.toast_page_not_selected');
  await changePages(session, `${scope}_${isLetters ? 'text_color' : 'text_bg'}`, (project) =>
    mapObjects(project, (object, page) =>
      object.elementType === 'text' && meant(object, page) ? change(object) : object,
    ),
  );
}
