import { Injector } from '@angular/core';
import type { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PickerRequest } from './photo-picker';

/** Opens the photo picker in the full window. Returns the ticked photos, or undefined if the customer closed it. */
export async function pickPhotos(
  modals: NgbModal,
  parent: Injector,
  request: PickerRequest,
): Promise<readonly PhotoRecord[] | undefined> {
  const { PhotoPicker, PICKER_REQUEST } = await import('./photo-picker');
  const injector = Injector.create({ parent, providers: [{ provide: PICKER_REQUEST, useValue: request }] });
  const options = { fullscreen: true, backdrop: 'static', keyboard: false, injector } as const;
  const { result } = modals.open(PhotoPicker, options);
  return (result as Promise<readonly PhotoRecord[]>).catch(() => undefined);
}
