/** Tracks what customers type into forms, so that it isn't discarded without asking. A single word doesn't count. */

type Field = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;

const counted = 'textarea, select, input:is(:not([type]), [type=text], [type=email], [type=tel], [type=number])';
/** Every field that has had the focus, with its former value. */
const fields = new Map<Field, string>();
const sent = new WeakSet<HTMLFormElement>();

/** Starts tracking. Called once per page load. */
export function noticeTyping(): void {
  document.addEventListener('focusin', ({ target }) => {
    for (const field of fields.keys()) if (!field.isConnected) fields.delete(field);
    const field = target as Field;
    if (field.matches(counted) && field.form && !fields.has(field)) fields.set(field, field.value);
  });
  document.addEventListener('input', ({ target }) => {
    const form = (target as Partial<Field>).form;
    if (form) sent.delete(form);
  });
  document.addEventListener('submit', ({ target }) => sent.add(target as HTMLFormElement), { capture: true });
}

/** Whether leaving `place` would lose a long text or several fields. With `isSentDone`, submitted forms don't count. */
export function hasTyped(place: 'page' | 'dialog', isSentDone = false): boolean {
  const changed = [...fields].flatMap(([field, before]) => {
    const dialog = field.closest('ngb-modal-window');
    // A dialog that is fading out has been answered.
    const isThere = field.isConnected && (dialog ? dialog.classList.contains('show') : place === 'page');
    const isDone = isSentDone && field.form && sent.has(field.form);
    return isThere && !isDone && field.value.trim() && field.value !== before ? field : [];
  });
  return changed.some(
    (field) => field.matches('textarea') || changed.some((other) => other !== field && other.form === field.form),
  );
}
