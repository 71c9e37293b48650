import { problemOf, type Refusal } from '#web/api/reply';
import { fromLibrary } from '#web/photos/photo-records';
import { copyStored } from '#web/projects/copy-stored';
import { photosNotThere, shortList } from '#web/projects/missing-photos';
import { isStillStored, type Saved, saveProject, type StoredCopy } from '#web/projects/save-project';
import type { NamedAlbum } from './editor-kind';
import { tellingName } from './first-name';
import { canChangeNow, occupy } from './occupy';
import { Opening } from './opening';
import { hasLengthOfProduct } from './pages/length-of-product';
import type { ProjectSession } from './project-session';
import { reasonInTexts } from './refused-save';

/** Saves the project; answers whether the shop has it now. Whatever goes wrong, the pages stay as they are. */
export async function save(session: ProjectSession): Promise<boolean> {
  // What is changed while a save is on its way gets one of its own, after those that waited before.
  return (await occupy(session, 'saving', (release) => saveNow(session, release))) ?? false;
}

/** Only a project that is open and was read whole: another one may be on its way into the same screen. */
const canStore = ({ editor, saves, state }: ProjectSession): boolean =>
  state() === 'open' && saves.stored.size > 0 && editor.canSave();

async function saveNow(session: ProjectSession, release: () => void): Promise<boolean> {
  if (!canStore(session) || !session.kind.maySave(session, false)) return false;
  session.editor.settle();
  if (!(await isOwnersTurn(session)) || !(await hasLengthOfProduct(session))) return false;
  let failure = await storeAlbums(session);
  // A shop in trouble turns everybody down. As soon as it answers again, the same is stored without a question.
  const mayPass = failure && failure.kind !== 'newer' && !('error' in failure && failure.error?.detail);
  if (mayPass && (await session.shop.getSsoId()).success) failure = await storeAlbums(session);
  if (!failure) {
    if (session.saves.awaitsPhotos()) session.toasts.info('toaster.toast_project_save_upload_in_progress');
    return true;
  }
  // What the customer decides on now may be another save.
  release();
  return failure.kind === 'newer' ? reopen(session) : tryAgain(session, failure);
}

/**
 * A customer's project is saved by nobody else. Who has signed out meanwhile, perhaps in another window, is asked to come
 * back first. A guest's project only needs a guest.
 */
async function isOwnersTurn(session: ProjectSession): Promise<boolean> {
  const { user, doors, saves } = session;
  const isBack = () => user.isSignedIn() && user.user()?.Email === saves.owner;
  if (!saves.owner) return (await user.ensureSession()).success;
  if (isBack()) return true;
  // After a session that ended by itself the password is being asked for already.
  if (user.sessionEnd()) await session.until(() => user.user() !== null || !user.sessionEnd() || undefined);
  else await doors?.signIn({ reason: 'editor', email: saves.owner });
  return isBack();
}

/** Asks before unsaved work is left behind; saves it first where that's wanted. */
export async function mayLeave(session: ProjectSession): Promise<boolean> {
  session.editor.settle();
  do await session.saves.latest;
  while (session.busy() === 'saving');
  if (!session.unsaved()) return true;
  const answer = await session.ask({
    title: 'web.unsaved_title',
    // Several projects may be open.
    text: session.projectName(),
    buttons: [
      { answer: 'stay', text: 'cancel' },
      { answer: 'leave', text: 'web.unsaved_leave' },
      { answer: 'save', text: 'topmenu.home_save_text' },
    ],
  });
  return answer === 'leave' || (answer === 'save' && (await save(session)));
}

/**
 * Saves without a question, and without touching what the customer has in hand. Answers `later` where only the customer
 * could decide something first.
 */
export async function saveQuietly(session: ProjectSession): Promise<'saved' | 'later' | NotSaved> {
  const { busy, user, saves } = session;
  const { owner } = saves;
  if (busy() || !canStore(session) || user.sessionEnd()) return 'later';
  const isBack = owner ? user.isSignedIn() && user.user()?.Email === owner : !!user.user();
  // Signed out in another window: whoever works on here should know that nothing is being saved.
  if (owner && !isBack) return { kind: 'refused', message: 'modal.project_invalid_user_message' };
  if (!isBack || !session.kind.maySave(session, true)) return 'later';
  const failure = await occupy(session, 'saving', () => storeAlbums(session));
  // The shop may have turned down the session, and not the project: then the password is asked for.
  if (failure?.kind === 'refused' && !(await user.checkSession())) return 'later';
  return failure ?? 'saved';
}

export type NotSaved = Exclude<Saved, { readonly kind: 'saved' }> & { readonly part?: string };

/** Stores one album after the other. Where one fails, the next save goes on with it. */
async function storeAlbums(session: ProjectSession): Promise<NotSaved | undefined> {
  const { editor, projectName, saves } = session;
  await takeNewName(session);
  projectName.update((name) => tellingName(name, editor.project(), session.product()));
  const [project, name] = [editor.project(), projectName()];
  const albums = session.kind.albums(session);
  const awaitsPhotos = session.isUploading();
  const { halfSaved } = saves;
  const done = new Set(halfSaved?.project === project && halfSaved.name === name ? halfSaved.albums : []);
  for (const album of albums) {
    const { albumCode, product } = album.context;
    if (done.has(albumCode)) continue;
    const saved = await storeAlbum(session, album);
    if (saved.kind !== 'saved') return { ...saved, part: albums.length > 1 ? product.shortName : undefined };
    done.add(albumCode);
    saves.halfSaved = { project, name, albums: done };
  }
  saves.halfSaved = undefined;
  await dropAlbums(session, albums);
  saves.storedName.set(name);
  saves.savedAt.set(Date.now());
  saves.awaitsPhotos.set(awaitsPhotos);
  editor.markSaved(project);
  setTimeout(() => void lookAgain(session, [...saves.stored]), LOOK_AGAIN_MS);
  return undefined;
}

/** After this time every save that was under way at the same moment has arrived. */
const LOOK_AGAIN_MS = 2000;

/** Asks the customer whose save gave way to one of the same moment, as if it came only now. */
async function lookAgain(session: ProjectSession, albums: readonly (readonly [string, StoredCopy])[]): Promise<void> {
  const { editor, saves, shop } = session;
  // Whoever has gone on working is asked by their next save.
  const isLatest = () =>
    !session.isOver && !editor.unsaved() && albums.every(([code, copy]) => saves.stored.get(code) === copy);
  if (!isLatest()) return;
  const still = await Promise.all(albums.map(([code, copy]) => isStillStored(shop, code, copy)));
  if (still.every(Boolean) || !isLatest()) return;
  editor.markLost();
  await save(session);
}

/** A project that was renamed elsewhere meanwhile keeps that name, unless it got another one here. */
async function takeNewName({ albumCode, projectName, saves, shop }: ProjectSession): Promise<void> {
  const isNamedHere = () => projectName() !== saves.storedName();
  if (!saves.stored.get(albumCode())?.xml || isNamedHere()) return;
  const reply = await shop.getMyProjectDetail({ albumCode: albumCode(), onlyAlbumMaster: 'Yes' });
  const name = reply.success ? reply.data?.ProductName : '';
  if (!name || isNamedHere()) return;
  saves.storedName.set(name);
  projectName.set(name);
}

async function storeAlbum(session: ProjectSession, album: NamedAlbum): Promise<Saved> {
  const { stored } = session.saves;
  const { albumCode } = album.context;
  // A format that came to the project has no album yet.
  const saved = await send(session, album, stored.get(albumCode));
  if ('stored' in saved && saved.stored) stored.set(albumCode, saved.stored);
  return saved;
}

const send = (session: ProjectSession, { project, context, name }: NamedAlbum, stored?: StoredCopy): Promise<Saved> =>
  saveProject(session.shop, {
    project,
    context,
    projectName: name,
    editor: session.kind.name,
    pictures: session.pictures,
    productPicture: session.productPicture?.(),
    isUploading: session.isUploading(),
    stored,
  }).catch((error: unknown) => {
    console.error('The project could not be written.', error);
    return { kind: 'unanswered' } as const;
  });

/**
 * Stores the project as it is on the screen, or `as` another product, under another code, which it answers. Its own album
 * stays as the shop has it, also where that was saved elsewhere meanwhile: nobody's work is lost then.
 */
export async function saveAsCopy(
  session: ProjectSession,
  name: string,
  as?: Pick<NamedAlbum, 'project' | 'context'>,
): Promise<string | undefined> {
  session.editor.settle();
  const album = as ?? session.kind.albums(session)[0];
  if (!album || !(await isOwnersTurn(session))) return undefined;
  const { shop, toasts, saves } = session;
  const { albumCode: source, product } = album.context;
  // The shop's copy has photos of its own in place of those that others brought. Its pages give way to those on the screen.
  const made = saves.isNew
    ? undefined
    : await copyStored(shop, { albumCode: source, productCode: product.productCode }, { projectName: name });
  if (made?.problem !== undefined && made.isForbidden) {
    toasts.error(made.problem);
    return undefined;
  }
  const copy = made?.albumCode;
  const albumCode = copy ?? crypto.randomUUID();
  const list = copy ? await shop.getprojectImages({ albumCode }) : undefined;
  const copied = new Map((list?.success ? list.data : []).map((photo) => [photo.Image, fromLibrary(photo)]));
  const photo = (image: string) => copied.get(image) ?? album.context.photo(image);
  const stored = { ...album, name, context: { ...album.context, albumCode, photo } };
  if ((await send(session, stored)).kind !== 'saved') {
    toasts.error('modal.project_save_error_title');
    if (copy) await shop.deleteProject({ projectId: copy });
    return undefined;
  }
  // What the shop no longer has, or nobody shares any more, is stored anew.
  const missing = copy ? [] : await photosNotThere(shop, [stored]);
  if (!('success' in missing) && missing.length)
    toasts.error('toaster.photos_missing', { value1: shortList(missing.map((each) => each.name)) });
  return albumCode;
}

/** Deletes what the shop has and the project no longer does. Another album takes the place of the first one. */
async function dropAlbums(session: ProjectSession, albums: readonly NamedAlbum[]): Promise<void> {
  const { shop, editor, toasts } = session;
  const { stored } = session.saves;
  const [first] = albums;
  const there = new Set(albums.map(({ context }) => context.albumCode));
  for (const projectId of [...stored.keys()].filter((albumCode) => !there.has(albumCode))) {
    const heir = projectId === session.albumCode() && {
      isMasterDelete: true,
      nextProjectId: first!.context.albumCode,
      nextProductCode: first!.context.product.productCode,
      nextProjectNameUpdate: first!.name,
    };
    const reply = await shop.deleteProject({ projectId, ...heir });
    // The next save tries again to delete the album.
    if (!reply.success) toasts.error(problemOf(reply));
    else stored.delete(projectId);
  }
  if (!there.has(session.albumCode())) editor.surround(first!.context);
}

/** The project was saved elsewhere: nothing of that is overwritten, and nothing here is dropped unasked. */
async function reopen(session: ProjectSession): Promise<boolean> {
  const answer = await session.ask({
    title: 'modal.project_already_opened_title',
    text: 'modal.project_already_opened_message',
    buttons: [
      { answer: 'stay', text: 'modal.project_already_opened_cancel_btn' },
      { answer: 'open', text: 'modal.project_already_opened_close_btn' },
    ],
  });
  if (answer !== 'open') return false;
  const own = session.unsaved() && (await keepOwn(session));
  if (own === 'saved' || own === 'stay') return own === 'saved';
  const { productCode } = session.product();
  await session.get(Opening).open({ productCode, albumCode: session.albumCode() });
  return false;
}

/** Puts what was changed here into a copy, or gives it up. Prints go on as their copy, which is `saved` then. */
async function keepOwn(session: ProjectSession): Promise<'saved' | 'stay' | 'open'> {
  const answer = await session.ask({
    title: 'web.unsaved_title',
    buttons: [
      { answer: 'stay', text: 'cancel' },
      { answer: 'open', text: 'web.unsaved_leave' },
      { answer: 'copy', text: 'lite.editor_workspace.copy_title' },
    ],
  });
  if (answer !== 'copy') return answer ?? 'stay';
  const name = copyName(session);
  if (!session.kind.becomeCopy) return (await saveAsCopy(session, name)) ? 'open' : 'stay';
  return (await goOnInCopy(session, name)) ? 'saved' : 'stay';
}

/**
 * What is on the screen goes on as a project of its own, and the shop keeps the one that it was. Answers whether the open
 * project is saved: where the copy is opened anew, whoever wanted to do something with it begins again there.
 */
export async function goOnInCopy(session: ProjectSession, name: string): Promise<boolean> {
  const { editor, projectName, saves } = session;
  if (session.kind.becomeCopy) {
    // The project may be saving itself once more meanwhile.
    await canChangeNow(session);
    projectName.set(name);
    session.kind.becomeCopy(session);
    return save(session);
  }
  const albumCode = await saveAsCopy(session, name);
  if (!albumCode) return false;
  // Nothing is left behind. Leaving waits for the save that led here.
  editor.markSaved(editor.project());
  saves.storedName.set(projectName());
  void session.kind.goOnWithCopy(session, albumCode);
  return false;
}

export const copyName = ({ projectName, texts }: ProjectSession): string =>
  String(texts.instant('lite.editor_workspace.copy_name', { value1: projectName() }));

interface Failure {
  readonly kind: 'refused' | 'unanswered';
  readonly message?: string;
  readonly error?: Refusal['error'];
  /** Name of the album that failed, where there are others. */
  readonly part?: string;
}

async function tryAgain(session: ProjectSession, failure: Failure): Promise<boolean> {
  if (failure.kind === 'refused') {
    await session.user.checkSession();
    // Customers are asked for the password then, and the save waits for it. Guests have none and go on as new ones.
    if (!session.user.user()) return save(session);
  }
  const { part } = failure;
  const reason = failure.kind === 'refused' ? 'false' : 'fatal';
  const known = reasonInTexts(session.texts, failure.error);
  const answer = await session.ask({
    title: known?.title ?? 'modal.project_save_error_title',
    text:
      known?.text ||
      failure.message ||
      (part ? 'se.prints.save_stopped' : `modal.project_save_err_descrption_for_${reason}`),
    values: { value1: part ?? '' },
    buttons: [
      ...(known && !known.mayPass
        ? [{ answer: 'stay', text: 'se.modal.project_ok_cta' } as const]
        : [
            { answer: 'reload', text: 'modal.project_reload_btn' } as const,
            { answer: 'retry', text: 'modal.project_save_retry_btn' } as const,
          ]),
      // The shop may never take it again: it was ordered meanwhile, or isn't shared any more.
      ...(failure.kind === 'refused' ? [{ answer: 'copy', text: 'lite.editor_workspace.copy_title' } as const] : []),
    ],
  });
  // The window asks once more, as what isn't saved would be gone.
  if (answer === 'reload') location.reload();
  if (answer === 'copy') return goOnInCopy(session, copyName(session));
  return answer === 'retry' && save(session);
}
