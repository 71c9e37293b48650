import { app, dialog } from 'electron';
import type { Edition } from '#editions/editions';
import moveTexts from './move-texts.json';

/**
 * On macOS, the program can only update itself in the Applications folder. Offers to move it there, and returns whether
 * it may start from its current place.
 */
export function mayStartFromHere(edition: Edition): boolean {
  if (process.platform !== 'darwin' || !app.isPackaged || app.isInApplicationsFolder()) return true;
  const texts = moveTexts[edition.languages[0] as keyof typeof moveTexts] ?? moveTexts.en;
  const answer = dialog.showMessageBoxSync({
    type: 'question',
    message: texts.title,
    detail: texts.message,
    buttons: [texts.cancel_cta, texts.move_cta],
    defaultId: 1,
    cancelId: 0,
  });
  if (answer === 1 && !app.moveToApplicationsFolder({ conflictHandler: () => true })) {
    const message = `Could not move ${app.name} to the Applications folder automatically. Please move it manually via Finder.`;
    dialog.showErrorBox('Move Failed', message);
  }
  return false;
}
