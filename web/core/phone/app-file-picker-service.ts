/*
 * Puts the phone shell's photo picker in place of the browser's file dialog. One click listener on
 * the document cancels the click on a matching input, asks for access if needed, and hands the
 * picked files to that input. A `change` event follows, because setting `files` from code fires
 * none. Refused access or an empty pick leaves the input as it was.
 */
import { choosesPhotos, pickedFile, photoAccess } from './phone-rules';

/** Opens the phone's own gallery for every file input that accepts photos. */
export function usePhoneGallery(): void {
  document.addEventListener(
    'click',
    (event) => {
      const input = event.target;
      if (!(input instanceof HTMLInputElement) || input.type !== 'file' || !choosesPhotos(input.accept)) return;
      event.preventDefault();
      pickInto(input).catch((error: unknown) => console.error('Error selecting images:', error));
    },
    true,
  );
}

async function pickInto(input: HTMLInputElement): Promise<void> {
  if (!(await checkMediaPermission())) return;
  // An input takes only a `FileList`, not an array, and a `DataTransfer` can build one.
  const chosen = new DataTransfer();
  for (const file of await getSelectedImages()) chosen.items.add(file);
  if (!chosen.files.length) return;
  input.files = chosen.files;
  input.dispatchEvent(new Event('change', { bubbles: true }));
}

/** Whether the program may access photos. Asks the customer if this isn't decided yet. */
async function checkMediaPermission(): Promise<boolean> {
  const shell = window.phoneShell!;
  try {
    let access = photoAccess(await shell.photoPermissions());
    if (access === 'askable') access = photoAccess(await shell.requestPhotoPermissions());
    if (access === 'allowed') return true;
  } catch (error) {
    console.error('Error checking/requesting media permission:', error);
  }
  shell.showToast('Permission not granted or denied. Please enable from  App settings.');
  return false;
}

const getSelectedImages = async (): Promise<File[]> => (await window.phoneShell!.pickImages()).map(pickedFile);
