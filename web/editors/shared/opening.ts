import { inject, Injectable, Injector, runInInjectionContext } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { mendWhenBack } from '#web/api/mend-when-back';
import { OrderedOptions } from '#web/api/ordered-options';
import type { NoAnswers, ProjectAnswers } from '#web/canvas/project/ask-for-project';
import { type BeginWith, beginWithTheme, inTheme } from '#web/canvas/project/begin-with-theme';
import { withGroundColours } from '#web/canvas/project/ground-colours';
import { withSigns } from '#web/canvas/project/look-at-signs';
import { openCalendar } from '#web/canvas/project/open-calendar';
import { openProject, type OpenProject } from '#web/canvas/project/open-project';
import { withinPatience } from '#web/canvas/project/patience';
import { type ProjectAddress, ProjectAhead } from '#web/canvas/project/project-ahead';
import { takeProjectOver } from '#web/canvas/project/save-project';
import { loadEditorTexts } from '#web/core/language/texts';
import { noAnswer } from '#web/core/no-answer';
import { withMonthsOf } from '#web/document/layout/automatic/calendar-pages';
import { withFirstLayouts } from '#web/document/layout/automatic/start-book';
import { layoutsOf } from '#web/document/layout/beside-months';
import type { LayoutIndex } from '#web/document/layout/layout-index';
import { inStyleOfTheme } from '#web/document/layout/theme-months';
import type { NewProject } from '#web/document/new-project';
import { getEditorType } from '#web/document/product-rules';
import type { Project } from '#web/document/project';
import { lookAtOrnaments } from '#web/photos/pictures/ornament-colours';
import { chosenBefore } from './auto-design/wish';
import { lookBehindMonths } from './calendar/look-behind-months';
import { today } from './first-name';
import { isFree } from './occupy';
import { offerCopyOfOrdered } from './ordered-project';
import { tellMissing } from './photos/lost-on-the-way';
import { ProjectSession } from './project-session';

export interface OpenRequest extends ProjectAddress, BeginWith {
  /** For a project that nobody has designed yet. */
  readonly choice?: NewProject;
}

/** Opens projects in the session of its screen. */
@Injectable()
export class Opening {
  private readonly session = inject(ProjectSession);
  /** A stored project, or a new one where nobody has stored any. What can't be read whole is never opened. */
  readonly open = opener(this.session);

  constructor() {
    lookBehindMonths(this.session);
  }
}

/** The texts of the editors are asked for at once, as every one of them needs them. */
function opener(session: ProjectSession): (request: OpenRequest) => Promise<void> {
  const ahead = inject(ProjectAhead);
  const ordered = inject(OrderedOptions);
  const texts = inject(TranslateService);
  const injector = inject(Injector);
  const loadTexts = () =>
    runInInjectionContext(injector, loadEditorTexts).then(
      () => true,
      () => false,
    );
  let textsAreThere = loadTexts();
  /** Without an answer there are none, and nothing could be laid out. */
  let askForLayouts: (() => Promise<LayoutIndex>) | undefined;
  mendWhenBack(
    () => session.state() === 'open' && !session.layouts().all.length,
    async () => session.layouts.set((await askForLayouts?.()) ?? session.layouts()),
  );
  /** What was asked for last: an address may name another project before the first has come. */
  let asked: OpenRequest | undefined;
  return open;

  async function open(request: OpenRequest): Promise<void> {
    const { albumCode } = request;
    const { photos, saves, shop, user } = session;
    asked = request;
    session.state.set('opening');
    // What is still being saved is the project that was open before: it would take this one for a part of that.
    await isFree(session);
    if (asked !== request) return;
    // The same screen may have shown another project before.
    session.hasShown.set(false);
    session.view.set('page');
    session.zoom.set(1);
    // Photos of the project that was open before say nothing of what the shop has for this one.
    photos.remove(photos.photos().flatMap(({ Image, upload }) => (upload === 'done' ? Image : [])));
    // Photos of an earlier visit may still be on their way.
    session.uploads.follow(albumCode, photos);
    saves.stored.clear();
    saves.halfSaved = undefined;
    saves.savedAt.set(undefined);
    saves.mayBeOrdered.set(true);
    saves.owner = user.isSignedIn() ? user.user()?.Email : undefined;
    const [answers, hasTexts] = await Promise.all([answersTo(request), textsAreThere]);
    if (asked !== request) return;
    if (!hasTexts) return openAgain(request);
    if (typeof answers !== 'object') return refuse(request, answers);
    session.uploads.follow(albumCode, photos, answers.xml);
    const newText = String(texts.instant('editor.textfield_normal'));
    const { kind, months } = session;
    const album = openProject(answers, { photos, newText, choice: request.choice, months, form: kind.form });
    const opened = album && (await session.kind.whole(session, album, answers));
    if (asked !== request) return;
    if (!opened) return refuse(request, 'unanswered');
    session.projectName.set(opened.name || today());
    saves.storedName.set(session.projectName());
    saves.stored.set(albumCode, { xml: answers.xml });
    const { product } = opened.context;
    const layouts = layoutsOf(shop, product, opened.project.calendar, opened.isNew && session.kind.drawsMonths);
    void layouts.then((index) => session.layouts.set(index));
    askForLayouts = () => layoutsOf(shop, session.product(), session.editor.project().calendar);
    const pages = await laidOut(session, opened, layouts, request.themeId);
    if (!pages) return refuse(request, 'unanswered');
    const begun = opened.isNew
      ? await beginWithTheme(shop, photos, pages, product, request)
      : inTheme(pages, request.themeId);
    const [project, context] = await Promise.all([
      withGroundColours(begun, opened.context, session.pictures),
      withSigns(begun, opened.context, session.pictures),
      // Words and dates have to be read on them.
      withinPatience(
        lookAtOrnaments(
          session.pictures,
          begun.pages.flatMap(({ objects }) => objects),
        ),
      ),
    ]);
    if (asked !== request) return;
    saves.isNew = opened.isNew;
    saves.awaitsPhotos.set(!opened.isNew && session.uploads.isBusyWith(albumCode, project.photos));
    session.editor.open(project, context);
    const options = ordered.take();
    if (!opened.isNew) session.editor.amend((each) => session.kind.asOrdered(session, each, options));
    session.wish.set(chosenBefore(session));
    session.autoLayout.set(
      session.kind.alwaysLaysOut || opened.context.product.settings['TB_isPageAutoLayout'] === true,
    );
    session.state.set('open');
    void tellMissing(session);
    void offerCopyOfOrdered(session);
    void takeProjectOver(shop, albumCode);
  }

  /** A project that is refused to a guest may be that of a customer who isn't signed in yet. */
  async function answersTo(request: OpenRequest): Promise<ProjectAnswers | NoAnswers> {
    const needsAccount = !session.kind.isForGuests;
    const answers = await ahead.take(request);
    if ((answers !== 'refused' && !needsAccount) || session.user.isSignedIn() || !session.doors) return answers;
    const outcome = await session.doors.signIn({ reason: 'editor', needsAccount });
    return outcome === 'closed' ? 'refused' : ahead.take(request);
  }

  /** An editor without its texts would show the names of keys. The question has words of the program's own. */
  async function openAgain(request: OpenRequest): Promise<void> {
    const answer = await session.ask({
      title: noAnswer(),
      buttons: [{ answer: 'again', text: 'web.page_reload_ok_btn' }],
    });
    if (asked !== request) return;
    if (!answer) return void session.kind.leave(session);
    textsAreThere = loadTexts();
    return open(request);
  }

  async function refuse(request: OpenRequest, reason: NoAnswers): Promise<void> {
    session.state.set('failed');
    if (reason === 'no-product')
      await session.ask({
        title: 'modal.product_not_available_title',
        text: 'modal.product_not_available_description',
        buttons: [{ answer: 'shop', text: 'modal.product_not_available_ok' }],
      });
    else if (reason === 'unanswered') {
      const again = await session.ask({
        title: 'modal.project_xml_timed_out_title',
        text: 'modal.project_xml_timed_out_desc',
        buttons: [{ answer: 'again', text: 'modal.project_xml_timed_out_reload_btn' }],
      });
      if (again) return open(request);
    } else if (session.user.isSignedIn()) {
      const reply = await session.shop.showeditor({ albumCode: request.albumCode });
      if (asked !== request) return;
      if (reply.success) return open(request);
      const answer = await session.ask({
        title: 'modal.project_xml_timed_out_title',
        text: reply.message || 'web.shop_refused',
        buttons: [
          // Where the shop names no reason, it may be a passing one.
          ...(reply.error?.detail ? [] : [{ answer: 'again', text: 'modal.project_save_retry_btn' } as const]),
          { answer: 'leave', text: 'preview.not_available_ok' },
        ],
      });
      if (answer === 'again') return open(request);
    }
    await session.kind.leave(session);
  }
}

/** A new project has holders for its first photos, and a calendar its months. */
async function laidOut(
  { kind, months, shop }: ProjectSession,
  opened: OpenProject,
  layouts: Promise<LayoutIndex>,
  themeId?: string,
): Promise<Project | undefined> {
  const { project, context, isNew } = opened;
  if (getEditorType(context.product.preview) === 'CALENDAR') {
    const index = isNew ? await inStyleOfTheme(shop, await layouts, context.product, themeId) : await layouts;
    const suitable = withMonthsOf(project, context, index);
    return openCalendar(shop, months, { ...opened, project: suitable }, index, kind.drawsMonths);
  }
  return isNew ? withFirstLayouts(project, context, await layouts, Math.random) : project;
}
