import { type Injector, runInInjectionContext } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { type Ask, ASK } from '#web/core/ask';
import { loadEditorTexts } from '#web/core/language/texts';
import { watchPage } from '#web/core/leaving';
import { Toasts } from '#web/core/toasts';
import { UploadService } from '#web/photos/upload/upload-service';
import { problemOfAnswers } from './ask-for-project';
import { type AlbumAddress, openAlbums } from './open-albums';
import { orderAlbums } from './order-project';

/**
 * Orders a stored project with all its formats, without opening an editor. Returns whether it is in the cart. Also
 * orders it after the customer has left the page, unless there is something to ask.
 */
export async function orderStored(injector: Injector, address: AlbumAddress): Promise<boolean> {
  const [shop, ask, toasts] = [injector.get(DataService), injector.get(ASK), injector.get(Toasts)];
  const [texts, uploads] = [injector.get(TranslateService), injector.get(UploadService)];
  const isHere = watchPage(injector.get(Router));
  const [albums] = await Promise.all([
    openAlbums(shop, address, toasts),
    runInInjectionContext(injector, loadEditorTexts),
  ]);
  const askHere: Ask = async (question) => {
    if (isHere()) return ask(question);
    toasts.info('web.require_open_project_popup_message');
    return undefined;
  };
  const isUploading = uploads.isBusyWith(address.albumCode);
  if (typeof albums === 'object' && !isUploading)
    return orderAlbums({ shop, ask: askHere, toasts, texts, uploads }, albums);
  toasts.error(typeof albums === 'string' ? problemOfAnswers[albums] : 'toaster.toastr_upload_in_progress');
  return false;
}
