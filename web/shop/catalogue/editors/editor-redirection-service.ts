import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { noteEvent } from '#web/core/analytics';
import type { OpenEditorOutcome, OpenEditorRequest } from '#web/core/doors';
import { watchPage } from '#web/core/leaving';
import { noAnswer } from '#web/core/no-answer';
import { getPlatformForPayload } from '#web/core/platform';
import { Toasts } from '#web/core/toasts';
import { dateForName } from '#web/core/today';
import { KeptPhotos } from '#web/photos/kept-photos';
import { editorAddress, type EditorName, type EditorProject, editors, editorsFor, editorsNamed } from './editor-choice';
import { OptionEditorModal } from './option-editor-modal';

/** Version written into projects that have photos but no pages yet. Every editor can open them. */
const appVersion = 'EDIT v 2.0.0';

/**
 * The only way into an editor. Finds the editors that can open a product, lets the customer choose, and navigates to
 * the chosen one.
 */
@Injectable({ providedIn: 'root' })
export class EditorRedirectionService {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly router = inject(Router);
  private readonly modals = inject(NgbModal);
  private readonly toasts = inject(Toasts);
  private readonly kept = inject(KeptPhotos);
  /** Tells whether the customer still waits for the editor that is being opened. */
  private opening?: () => boolean;

  /**
   * Starts a new project if the request doesn't name one, with the photos that the customer has set aside in the photo
   * library. Ignored while the customer waits for another editor. Ends without a word if the customer leaves the page.
   */
  async openEditor(request: OpenEditorRequest): Promise<OpenEditorOutcome> {
    if (this.opening?.()) return 'cancelled';
    const isWanted = request.isWanted ?? watchPage(this.router);
    this.opening = isWanted;
    try {
      return await this.chooseAndOpen(request, isWanted);
    } finally {
      if (this.opening === isWanted) this.opening = undefined;
    }
  }

  private async chooseAndOpen(request: OpenEditorRequest, isWanted: () => boolean): Promise<OpenEditorOutcome> {
    const { productCode } = request;
    const isForKept = !request.albumCode && !request.photos && this.kept.photos().length > 0;
    if (isForKept && !(await this.kept.fitInProject())) return 'cancelled';
    const code = this.codeOfSession();
    const reply = await this.shop.getAvailableEditor({ productCode, platform: getPlatformForPayload() ?? '' });
    if (!isWanted()) return 'cancelled';
    if (!reply.success) return this.refuse(problemOf(reply));
    const project: EditorProject = {
      ...request,
      albumCode: request.albumCode || crypto.randomUUID(),
      preview: reply.data.Preview || request.preview,
      photos: isForKept ? this.kept.photos().map(({ Image }) => Image) : request.photos,
    };
    const open = async (editor: EditorName): Promise<OpenEditorOutcome> => {
      const sessionId = await code;
      if (!isWanted()) return 'cancelled';
      if (sessionId === null) return this.refuse(noAnswer());
      const refusal = await this.savePhotos(project);
      if (!isWanted()) return 'cancelled';
      if (refusal) return this.refuse(problemOf(refusal));
      if (isForKept) this.kept.destination.set(project.albumCode);
      const { route, query } = editorAddress(editor, project, sessionId);
      if (!(await this.router.navigate(route, { queryParams: query }))) return 'refused';
      const ecommerce = { productCode, albumId: project.albumCode, customerUUID: this.customer.user()?.UUID ?? '' };
      void noteEvent({ event: request.albumCode ? 'open_project' : 'create_project', ecommerce });
      return 'opened';
    };
    const offered = editorsFor(reply.data, request.albumCode && request.appVersion).filter((name) => this.exists(name));
    const choice = editorsNamed(offered, request.editor);
    if (!choice.length) return this.refuse('web.editor_unavailable_subtitle');
    return choice.length === 1 ? open(choice[0]!) : this.letChoose(choice, open, !!request.albumCode);
  }

  /** Saves the photos of a new project before it is opened. Returns the shop's reply if it refuses them. */
  private async savePhotos({ albumCode, productCode: pid, photos, projectName }: EditorProject) {
    if (!photos?.length) return undefined;
    const projectImages = photos.join(',');
    const albumName = projectName || dateForName();
    const reply = await this.shop.saveCurrentProjectName({ albumCode, pid, albumName, projectImages, appVersion });
    if (!reply.success) return reply;
    // Other programs look up the photos in this file of the project. This program only needs the names saved above, so
    // the result doesn't matter.
    const images = Object.fromEntries(photos.map((image) => [image, {}]));
    const albumImageJson = JSON.stringify({ albumName, images, imagesSequence: [] });
    await this.shop.setAlbumImage({ albumCode, albumImageJson, application: appVersion });
    return undefined;
  }

  /**
   * Returns the code with which the editor continues the current session. Empty if the shop gives none, `null` without
   * a session.
   */
  private async codeOfSession(): Promise<string | null> {
    if (!(await this.customer.ensureSession()).success) return null;
    const reply = await this.shop.getOtp();
    const code = reply.success ? reply.otp : '';
    // The simple editor looks for the code here.
    localStorage.setItem('sso_id', code);
    return code;
  }

  private exists(name: EditorName): boolean {
    return this.router.config.some(({ path }) => path?.split('/')[0] === editors[name].word);
  }

  private async letChoose(
    choice: readonly EditorName[],
    open: (editor: EditorName) => Promise<OpenEditorOutcome>,
    isOwn: boolean,
  ): Promise<OpenEditorOutcome> {
    const dialog = this.modals.open(OptionEditorModal, {
      centered: true,
      size: 'xl',
      windowClass: 'selectEditor',
      backdrop: 'static',
    });
    const chooser = dialog.componentInstance as OptionEditorModal;
    chooser.editors.set(choice);
    chooser.isOwn.set(isOwn);
    chooser.openEditor = open;
    return (dialog.result as Promise<OpenEditorOutcome>).catch(() => 'cancelled');
  }

  private refuse(problem: string): OpenEditorOutcome {
    this.toasts.error(problem);
    return 'refused';
  }
}
