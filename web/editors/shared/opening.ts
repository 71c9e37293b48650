import { inject, Injectable, Injector, runInInjectionContext } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { CartItem } from '#web/api/records/cart';
import { loadFaces } from '#web/canvas/texts/faces';
import { loadEditorTexts } from '#web/core/language/texts';
import { noAnswer } from '#web/core/no-answer';
import type { ProjectContext } from '#web/document/context';
import { withFirstLayouts } from '#web/document/layout/automatic/first-layouts';
import type { LayoutIndex } from '#web/document/layout/layout-index';
import { layoutsOf } from '#web/document/layout/product-layouts';
import { inStyleOfTheme } from '#web/document/layout/theme-months';
import type { NewProject } from '#web/document/new-project';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { lookAtOrnaments } from '#web/photos/pictures/ornament-colours';
import type { NoAnswers, ProjectAnswers } from '#web/projects/ask-for-project';
import { type BeginWith, beginWithTheme, inTheme } from '#web/projects/begin-with-theme';
import { withBackgroundColours } from '#web/projects/ground-colours';
import { withLogos } from '#web/projects/look-at-signs';
import { openCalendar } from '#web/projects/open-calendar';
import { openProject, type OpenProject } from '#web/projects/open-project';
import { cartLines, withCopiesOf } from '#web/projects/options-in-cart';
import { type ProjectAddress, ProjectAhead } from '#web/projects/project-ahead';
import { takeProjectOver } from '#web/projects/save-project';
import { waitBriefly } from '#web/projects/wait-briefly';
import { orderInLibrary } from './auto-design/order-in-library';
import { chosenBefore } from './auto-design/wish';
import { todayAsName } from './default-name';
import { noteOpenPage, returnToPage } from './kept-page';
import { followProduct } from './layouts/follow-product';
import { leaveToPhotos } from './leave-to-photos';
import { canChangeNow } from './occupy';
import { isOffered } from './offered';
import { offerCopyOfOrdered } from './ordered-project';
import { reportMissingPhotos } from './photos/lost-on-the-way';
import { ProjectSession } from './project-session';
import { lookBehindWords } from './texts/look-behind-words';

export interface OpenRequest extends ProjectAddress, BeginWith {
  /** Choices for a project that nobody has designed yet. */
  readonly choice?: NewProject;
}

/** Opens projects in the session of an editor's screen. */
@Injectable()
export class Opening {
  private readonly session = inject(ProjectSession);
  private readonly ahead = inject(ProjectAhead);
  private readonly texts = inject(TranslateService);
  private readonly injector = inject(Injector);
  /** Loaded at once, because every editor needs its texts. */
  private textsAreThere = this.loadTexts();
  /** The latest request. The address may name another project before the first one is loaded. */
  private asked?: OpenRequest;

  constructor() {
    this.session.open = (address) => this.open(address);
    followProduct(this.session);
    lookBehindWords(this.session);
    noteOpenPage(this.session);
  }

  /**
   * Opens a stored project, or a new one if none is stored. A project that can't be read completely is never opened.
   */
  async open(request: OpenRequest): Promise<void> {
    const { session } = this;
    const isOld = () => this.asked !== request;
    this.asked = request;
    session.state.set('opening');
    // A running save still belongs to the previous project, and would save the new one as a part of it.
    await canChangeNow(session);
    if (isOld()) return;
    this.forgetFormer(request);
    const [isNamedOffered, answers, hasTexts] = await Promise.all([
      this.ahead.has(request) ? ('offered' as const) : isOffered(session, request.productCode),
      this.answersTo(request),
      this.textsAreThere,
    ]);
    if (isOld()) return;
    if (!hasTexts) return this.openAgain(request);
    const productCode = typeof answers === 'object' ? answers.product.productCode : request.productCode;
    const offer = productCode === request.productCode ? isNamedOffered : await isOffered(session, productCode);
    if (isOld()) return;
    if (offer !== 'offered') return this.refuse(request, offer);
    if (typeof answers !== 'object') return this.refuse(request, answers);
    const cart = answers.xml && session.user.user() ? cartLines(session.shop) : new Map<string, CartItem>();
    const opened = await this.read(request, answers);
    if (isOld()) return;
    if (!opened) return this.refuse(request, 'unreadable');
    this.noteStored(request, answers, opened);
    const begun = await this.designed(request, opened);
    if (isOld()) return;
    if (!begun) return this.refuse(request, 'unanswered');
    const [project, known] = await this.lookedAt({ ...opened, project: begun });
    const lines = await cart;
    if (isOld()) return;
    const context = withCopiesOf(lines.get(request.albumCode), known);
    const isConverted = opened.isConverted || (!opened.isNew && monthDesigns(begun) !== monthDesigns(opened.project));
    this.show(request, { ...opened, isConverted, project, context }, lines);
  }

  /** Forgets another project that was open on the same screen. */
  private forgetFormer({ albumCode }: OpenRequest): void {
    const { view, photos, saves, uploads, user } = this.session;
    leaveToPhotos(this.session);
    view.hasShown.set(false);
    view.mode.set('page');
    view.zoom.set(1);
    // The photos of the previous project don't tell which photos the shop has for this one.
    photos.remove(photos.photos().flatMap(({ Image, upload }) => (upload === 'done' ? Image : [])));
    // Photos from an earlier visit may still be uploading.
    uploads.follow(albumCode, photos);
    saves.stored.clear();
    saves.halfSaved = undefined;
    saves.deletedLines.clear();
    saves.savedAt.set(undefined);
    saves.replaced = undefined;
    saves.isDraft = false;
    saves.mayBeOrdered.set(true);
    saves.mayBeCopied.set(true);
    saves.owner = (user.isSignedIn() && user.user()) || undefined;
  }

  private async read(request: OpenRequest, answers: ProjectAnswers): Promise<OpenProject | undefined> {
    const { kind, months, photos, shop, uploads } = this.session;
    uploads.follow(request.albumCode, photos, answers.xml);
    const newText = String(this.texts.instant('editor.textfield_normal'));
    const opening = { photos, newText, choice: request.choice, months, form: kind.form };
    const album = await openProject(shop, answers, opening);
    return album && kind.whole(this.session, album, answers);
  }

  private noteStored({ albumCode }: OpenRequest, { xml }: ProjectAnswers, { name }: OpenProject): void {
    const { projectName, saves } = this.session;
    projectName.set(name || todayAsName());
    saves.storedName.set(projectName());
    saves.stored.set(albumCode, { xml });
  }

  /** The project with its first layouts and theme. */
  private async designed(request: OpenRequest, opened: OpenProject): Promise<Project | undefined> {
    const { session } = this;
    const { photos, shop } = session;
    const { product } = opened.context;
    const layouts = layoutsOf(shop, product, opened.project, opened.isNew && session.kind.drawsMonths);
    void layouts.then((index) => {
      if (this.asked === request) session.layouts.set(index);
    });
    const pages = await laidOut(session, opened, layouts, request.themeId);
    if (!pages) return undefined;
    return opened.isNew ? beginWithTheme(shop, photos, pages, product, request) : inTheme(pages, request.themeId);
  }

  /**
   * Analyses the pictures behind texts and dates, whose colours depend on them. Also loads the fonts of a new project,
   * because its texts are measured next.
   */
  private async lookedAt({ project, context, isNew }: OpenProject): Promise<readonly [Project, ProjectContext]> {
    const { pictures } = this.session;
    const objects = project.pages.flatMap((page) => page.objects);
    const [coloured, signed] = await Promise.all([
      withBackgroundColours(project, context, pictures),
      withLogos(project, context, pictures),
      waitBriefly(lookAtOrnaments(pictures, objects)),
      isNew && waitBriefly(loadFaces(objects)),
    ]);
    return [coloured, signed];
  }

  private show(
    request: OpenRequest,
    { project, context, isNew, isConverted, hasNewMonths, newOptions }: OpenProject,
    lines: ReadonlyMap<string, CartItem>,
  ): void {
    const { session } = this;
    const { albumCode } = request;
    const { editor, kind, latePhotos, saves, shop, uploads } = session;
    saves.isNew = isNew;
    saves.awaitsPhotos.set(latePhotos.takeBack(albumCode) || (!isNew && uploads.isBusyWith(albumCode, project.photos)));
    if (isNew) editor.begin(project, context);
    else editor.open(project, context);
    returnToPage(session);
    if (!isNew) editor.amend((each) => kind.asOrdered(session, each, lines));
    saves.asInCart = editor.project();
    session.wish.set({ ...chosenBefore(session), ...(isNew && orderInLibrary(session)) });
    session.autoLayout.set(kind.alwaysLaysOut || context.product.settings['TB_isPageAutoLayout'] === true);
    session.state.set('open');
    void reportMissingPhotos(session);
    void offerCopyOfOrdered(session);
    if (newOptions?.length)
      session.toasts.info('toaster.options_replaced', { value1: [...new Set(newOptions)].join(', ') });
    // The shop prints what it has, so customers can save what is shown even if they change nothing.
    if (isConverted || hasNewMonths)
      void saves.wasOrdered?.then((isOrdered) => !isOrdered && this.asked === request && editor.markLost());
    void takeProjectOver(shop, albumCode);
  }

  private loadTexts(): Promise<boolean> {
    return runInInjectionContext(this.injector, loadEditorTexts).then(
      () => true,
      () => false,
    );
  }

  /**
   * The shop's answers for a project. If the shop refuses a guest, asks for a sign-in, because the project may belong
   * to a customer.
   */
  private async answersTo(request: OpenRequest): Promise<ProjectAnswers | NoAnswers> {
    const { session } = this;
    const needsAccount = !session.kind.isForGuests;
    let answers = await this.ahead.take(request);
    // The shop may have refused the session and not the project. The customer is being asked for the password then.
    if (answers === 'refused') await session.user.checkSession();
    if (session.user.sessionEnd()) {
      await session.until(() => session.user.user() ?? undefined);
      answers = await this.ahead.take(request);
    }
    if ((answers !== 'refused' && !needsAccount) || session.user.isSignedIn() || !session.doors) return answers;
    const outcome = await session.doors.signIn({ reason: 'editor', needsAccount });
    return outcome === 'closed' ? 'refused' : this.ahead.take(request);
  }

  /**
   * Asks whether to load the editor's texts again. Without them, the editor would show text keys. The question itself
   * uses texts that are built into the program.
   */
  private async openAgain(request: OpenRequest): Promise<void> {
    const { session } = this;
    const answer = await session.ask({
      title: noAnswer(),
      buttons: [{ answer: 'again', text: 'web.page_reload_ok_btn' }],
    });
    if (this.asked !== request) return;
    if (!answer) return void session.kind.leave(session);
    this.textsAreThere = this.loadTexts();
    return this.open(request);
  }

  private async refuse(request: OpenRequest, reason: NoAnswers | 'not-offered'): Promise<void> {
    const { session } = this;
    session.state.set('failed');
    if (reason === 'no-product')
      await session.ask({
        title: 'modal.product_not_available_title',
        text: 'modal.product_not_available_description',
        buttons: [{ answer: 'shop', text: 'modal.product_not_available_ok' }],
      });
    else if (reason === 'not-offered')
      await session.ask({
        title: 'editor_not_available.title',
        text: 'editor_not_available.message',
        buttons: [{ answer: 'ok', text: 'editor_not_available.btn_ok' }],
      });
    else if (reason === 'unanswered') {
      const again = await session.ask({
        title: 'modal.project_xml_timed_out_title',
        text: 'modal.project_xml_timed_out_desc',
        buttons: [{ answer: 'again', text: 'modal.project_xml_timed_out_reload_btn' }],
      });
      if (again) return this.open(request);
    } else if (reason === 'unreadable' || session.user.isSignedIn()) {
      const { albumCode } = request;
      const reply = reason === 'refused' ? await session.shop.showeditor({ albumCode }) : undefined;
      if (this.asked !== request) return;
      if (reply?.success) return this.open(request);
      const answer = await session.ask({
        title: 'modal.project_xml_timed_out_title',
        text: reply?.message || 'web.shop_refused',
        buttons: [
          // If the shop gives no reason, the problem may be temporary.
          ...(reply?.error?.detail ? [] : [{ answer: 'again', text: 'modal.project_save_retry_btn' } as const]),
          { answer: 'leave', text: 'preview.not_available_ok' },
        ],
      });
      if (answer === 'again') return this.open(request);
    }
    await session.kind.leave(session);
  }
}

/** The designs of a calendar's months. Opening replaces those that the shop no longer has. */
const monthDesigns = ({ pages }: Project): string =>
  pages.flatMap(({ objects }) => objects.map((each) => ('calendarType' in each ? each.calendarType : ''))).join();

/** Gives a new project holders for its first photos, and a calendar its months. */
async function laidOut(
  { kind, months, shop }: ProjectSession,
  opened: OpenProject,
  layouts: Promise<LayoutIndex>,
  themeId?: string,
): Promise<Project | undefined> {
  const { project, context, isNew } = opened;
  if (productKind(context.product.preview) === 'CALENDAR') {
    const index = isNew ? await inStyleOfTheme(shop, await layouts, context.product, themeId) : await layouts;
    return openCalendar(shop, months, opened, index, kind.drawsMonths);
  }
  return isNew ? withFirstLayouts(project, context, await layouts, Math.random) : project;
}
