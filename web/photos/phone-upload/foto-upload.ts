import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { Title } from '@angular/platform-browser';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ASK } from '#web/core/ask';
import { Icon } from '#web/core/controls/icon';
import { Toasts } from '#web/core/toasts';
import { tooMuchAtOnce } from '../intake/batch-limit';
import { takeFiles } from '../intake/chosen-files';
import { showFileLists, reportUnreadable } from '../intake/tell-unreadable';
import { takeLostPhotos } from '../upload/lost-photos';
import { UploadService } from '../upload/upload-service';
import { PhoneAccess } from './phone-access';

/**
 * The page that a phone opens with the QR code of the photo picker. Photos that are chosen here appear on the computer.
 */
@Component({
  selector: 'app-foto-upload',
  imports: [Icon, TranslatePipe],
  providers: [PhoneAccess],
  templateUrl: './foto-upload.html',
  styleUrl: './foto-upload.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FotoUpload {
  private readonly uploads = inject(UploadService);
  private readonly toasts = inject(Toasts);
  private readonly ask = inject(ASK);
  protected readonly access = inject(PhoneAccess);
  private readonly screen = inject(DestroyRef);
  /** Code of the album that receives the photos. Empty until the first photos are chosen. */
  private readonly albumCode = signal('');
  protected readonly isBusy = computed(() => this.uploads.isBusyWith(this.albumCode()));
  protected readonly progress = computed(() => this.uploads.progress(this.albumCode()));
  protected readonly percent = computed(() => (100 * this.progress().finished) / (this.progress().total || 1));
  /** Number of photos that the shop has received. */
  protected readonly stored = computed(() => this.progress().finished - this.progress().failed);

  constructor() {
    inject(Title).setTitle(String(inject(TranslateService).instant('web.myphotos_click_to_upload')));
    // Phones reload pages that were in the background, which cuts off their uploads.
    effect(() => {
      const lost = takeLostPhotos(this.access.albumCode() ?? '', () => false).map(({ imageName }) => imageName);
      untracked(() => void showFileLists(this.ask, [{ names: lost }]));
    });
  }

  protected async upload(chooser: HTMLInputElement): Promise<void> {
    const files = takeFiles(chooser);
    const problem = tooMuchAtOnce(files);
    if (problem) return this.toasts.error(problem.text, problem.values);
    const target = files.length ? await this.access.uploadTarget() : undefined;
    if (!target) return;
    if (target.albumCode !== this.albumCode())
      this.uploads.addProgressDisplay(this.screen, () => target.albumCode, true);
    this.albumCode.set(target.albumCode);
    const unreadable = await this.uploads.take(files, target);
    if (unreadable.length) await reportUnreadable(this.ask, unreadable);
  }
}
