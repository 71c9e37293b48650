/**
 * Makes the focused field take over what was typed, which it otherwise does when it loses the focus. Called before
 * saving and leaving by key, Back or closing the window, which leave the focus where it is.
 */
export function finishField(): void {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return;
  field.blur();
  field.focus({ preventScroll: true });
}
