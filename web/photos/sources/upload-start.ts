import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { TryAgain } from '#web/core/controls/try-again';
import { DOORS } from '#web/core/doors';
import { isPhone } from '#web/core/platform';
import { Toasts } from '#web/core/toasts';
import type { PhotoRecord } from '#web/document/photo-record';
import { filesOfFolder, takeFiles } from '../intake/chosen-files';
import { FileDrop } from '../intake/file-drop';
import { photoEndings, pictureEndings } from '../intake/photo-files';
import { PhotoTile } from '../library/photo-tile';
import type { Selected } from '../library/selection';
import { PhonePhotos } from './phone-photos';

/**
 * The ways to add photos: from this computer, from a phone, or by dropping them here. The parent provides `PhonePhotos`
 * and receives its photos.
 */
@Component({
  selector: 'app-upload-start',
  imports: [Icon, PhotoTile, TranslatePipe, TryAgain],
  hostDirectives: [{ directive: FileDrop, outputs: ['filesDropped: files'] }],
  templateUrl: './upload-start.html',
  styleUrl: './upload-start.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadStart {
  protected readonly customer = inject(UserSessionService);
  protected readonly doors = inject(DOORS, { optional: true });
  protected readonly isOver = inject(FileDrop).isOver;
  protected readonly phone = inject(PhonePhotos);
  readonly chosen = output<readonly File[]>();
  /** The ticked photos. `clicked` emits a photo when the customer clicks it. */
  readonly selected = input<Selected>(new Map());
  readonly clicked = output<PhotoRecord>();
  /** Also accepts PNGs, the raw files of cameras, and whole folders. */
  readonly takesAllPictures = input(false, { transform: booleanAttribute });
  /** Text that explains what to do once the phone's photos have arrived. */
  readonly lastStep = input('web.upload_step3');
  protected readonly endings = computed(() => (this.takesAllPictures() ? pictureEndings : photoEndings));
  /** A phone can't scan a code on its own screen. */
  protected readonly isOnPhone = isPhone();
  /** Browsers on phones can't choose folders. */
  protected readonly knowsFolders = !this.isOnPhone && 'webkitdirectory' in HTMLInputElement.prototype;
  protected readonly isForPhone = signal(false);
  private readonly toasts = inject(Toasts);
  private readonly chooser = viewChild.required<ElementRef<HTMLInputElement>>('chooser');

  /** Shows the code for the phone. Customers have to sign in first, because it leads to their own library. */
  protected async scan(): Promise<void> {
    if (!this.customer.isSignedIn()) {
      const outcome = await this.doors?.signIn({ reason: 'photos' });
      if (outcome !== 'signed-in' && outcome !== 'registered') return;
    }
    this.isForPhone.set(true);
    void this.phone.start();
  }

  /** Lets the customer choose files, or a folder with all files in it and its subfolders. */
  chooseFiles(ofFolder = false): void {
    const chooser = this.chooser().nativeElement;
    chooser.webkitdirectory = ofFolder;
    chooser.click();
  }

  protected choose(chooser: HTMLInputElement): void {
    const chosen = takeFiles(chooser);
    const files = chooser.webkitdirectory ? filesOfFolder(chosen) : chosen;
    if (files.length) this.chosen.emit(files);
    else this.toasts.info('web.upload_empty_folder');
  }
}
