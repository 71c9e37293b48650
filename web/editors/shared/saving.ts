import { problemOf, type Refusal } from '#web/api/reply';
import { isSameCustomer } from '#web/api/session/user-info';
import { finishField } from '#web/core/controls/finish-field';
import { shortList } from '#web/core/language/short-list';
import { fromLibrary } from '#web/photos/photo-records';
import { copyStored } from '#web/projects/copy-stored';
import { photosNotThere } from '#web/projects/missing-photos';
import { cartLines, hasOtherOptions, returnToCart, takeOptionsIntoCart } from '#web/projects/options-in-cart';
import { isStillStored, type Saved, saveProject, type StoredCopy } from '#web/projects/save-project';
import { descriptiveName } from './default-name';
import type { NamedAlbum } from './editor-kind';
import { canChangeNow, occupy, waitForSaves } from './occupy';
import { confirmPageCount } from './pages/length-of-product';
import type { ProjectSession } from './project-session';
import { reasonInTexts } from './refused-save';
import { hasStored } from './saves';

/** Saves the project. Returns whether the shop has it now. Whatever goes wrong, the pages stay as they are. */
export async function save(session: ProjectSession): Promise<boolean> {
  session.saves.isDraft = false;
  // Changes during a running save get a save of their own, after those that are already waiting.
  return (await occupy(session, 'saving', (release) => saveNow(session, release))) ?? false;
}

/**
 * Saves what the program has designed, if the shop has no version of the project yet, or only such a one. Whether to
 * replace the customer's own version is left to the customer, who may only be trying something out.
 */
export async function saveFirst(session: ProjectSession): Promise<void> {
  const { saves } = session;
  const mayReplace = !hasStored(saves) || saves.isDraft;
  if (session.unsaved() && !session.isUploading() && mayReplace) saves.isDraft = await save(session);
}

/** Only a project that is open and was read completely can be stored. Another one may be loading in the same screen. */
const canStore = ({ editor, saves, state }: ProjectSession): boolean =>
  state() === 'open' && saves.stored.size > 0 && editor.canSave();

/** Takes over what the customer is still typing, on the page or in a field beside it. */
function finishTyping({ editor }: ProjectSession): void {
  editor.settle();
  finishField();
}

/** Asks for what a save needs: a sign-in, or the missing pages of a book. Returns whether the project can be saved. */
export async function prepareSave(session: ProjectSession): Promise<boolean> {
  if (!canStore(session) || !session.kind.maySave(session, false)) return false;
  finishTyping(session);
  return (await isOwnersTurn(session)) && confirmPageCount(session);
}

async function saveNow(session: ProjectSession, release: () => void): Promise<boolean> {
  if (!(await prepareSave(session))) return false;
  let failure = await storeAlbums(session);
  // A shop with a general problem refuses everything. If it answers again, the project is stored without a question.
  const mayPass = failure && failure.kind !== 'newer' && !('error' in failure && failure.error?.detail);
  if (mayPass && (await session.shop.getSsoId()).success) failure = await storeAlbums(session);
  if (!failure) {
    session.saves.replaced = undefined;
    if (session.saves.awaitsPhotos()) session.toasts.info('toaster.toast_project_save_upload_in_progress');
    return true;
  }
  // The customer's answer to the next question may start another save.
  release();
  return failure.kind === 'newer' ? reopen(session) : tryAgain(session, failure);
}

/**
 * Only its owner can save a customer's project. If the owner has signed out in the meantime, perhaps in another window,
 * asks for a new sign-in. A guest's project only needs a guest session.
 */
async function isOwnersTurn(session: ProjectSession): Promise<boolean> {
  const { user, doors, saves } = session;
  if (!saves.owner) return (await user.ensureSession()).success;
  if (isOwnerThere(session)) return true;
  // If the session has expired, the customer is already being asked for the password.
  if (user.sessionEnd()) await session.until(() => user.user() !== null || !user.sessionEnd() || undefined);
  else await doors?.signIn({ reason: 'editor', email: saves.owner.Email });
  return isOwnerThere(session);
}

const isOwnerThere = ({ user, saves: { owner } }: ProjectSession): boolean =>
  owner ? user.isSignedIn() && isSameCustomer(owner, user.user()) : !!user.user();

/**
 * Asks before the customer leaves unsaved work, and saves it first if the customer wants that. Once changes were saved
 * automatically, saves without a question: the shop may have something that the customer has undone since.
 */
export async function mayLeave(session: ProjectSession): Promise<boolean> {
  finishTyping(session);
  await waitForSaves(session);
  const { kind, saves } = session;
  if (session.unsaved() && saves.replaced && kind.savesItself(session)) await saveQuietly(session);
  if (!session.unsaved()) return true;
  const answer = await session.ask({
    title: 'web.unsaved_title',
    // Names the project, because several may be open.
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
 * Saves without a question, and without interrupting what the customer is doing. Returns `later` if the customer has to
 * decide something first.
 */
export async function saveQuietly(session: ProjectSession): Promise<'saved' | 'later' | NotSaved> {
  const { busy, editor, user, saves } = session;
  if (busy() || !canStore(session) || user.sessionEnd()) return 'later';
  const isThere = isOwnerThere(session);
  // The customer has signed out in another window, and should know that nothing is being saved here.
  if (saves.owner && !isThere) return { kind: 'refused', message: 'modal.project_invalid_user_message' };
  if (!isThere || !session.kind.maySave(session, true)) return 'later';
  const before = session.unsaved() ? editor.saved() : undefined;
  const failure = await occupy(session, 'saving', () => storeAlbums(session));
  if (!failure) saves.replaced = saves.replaced === editor.saved() ? undefined : (saves.replaced ?? before);
  // The shop may have refused the session and not the project. In that case, the customer is asked for the password.
  if (failure?.kind === 'refused' && !(await user.checkSession())) return 'later';
  return failure ?? 'saved';
}

export type NotSaved = Exclude<Saved, { readonly kind: 'saved' }> & { readonly part?: string };

/** Stores one album after the other. If one fails, the next save continues with it. None is stored if one is newer. */
async function storeAlbums(session: ProjectSession): Promise<NotSaved | undefined> {
  const { editor, projectName, saves } = session;
  await takeNewName(session);
  projectName.update((name) => descriptiveName(name, editor.project(), session.product()));
  const [project, name] = [editor.project(), projectName()];
  const albums = session.kind.albums(session);
  const awaitsPhotos = session.isUploading();
  const { halfSaved } = saves;
  const done = new Set(halfSaved?.project === project && halfSaved.name === name ? halfSaved.albums : []);
  if (albums.length > 1 && !(await areStillStored(session.shop, [...saves.stored]))) return { kind: 'newer' };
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
  await returnToCart(session.shop, albums, saves.deletedLines);
  if (hasOtherOptions(project, saves.asInCart) && (await takeOptionsIntoCart(session.shop, albums)))
    saves.asInCart = project;
  saves.storedName.set(name);
  saves.savedAt.set(Date.now());
  saves.awaitsPhotos.set(awaitsPhotos);
  editor.markSaved(project);
  setTimeout(() => void lookAgain(session, [...saves.stored]), LOOK_AGAIN_MS);
  return undefined;
}

/** After this time, every other save that was sent at the same moment has arrived. */
const LOOK_AGAIN_MS = 2000;

/** Whether the shop still has all albums as this window knows them. */
async function areStillStored(
  shop: ProjectSession['shop'],
  albums: readonly (readonly [string, StoredCopy])[],
): Promise<boolean> {
  return (await Promise.all(albums.map(([code, copy]) => isStillStored(shop, code, copy)))).every(Boolean);
}

/**
 * Checks whether another save of the same moment has replaced this one. If so, the customer is asked as if the other
 * save had come only now.
 */
async function lookAgain(session: ProjectSession, albums: readonly (readonly [string, StoredCopy])[]): Promise<void> {
  const { editor, saves, shop } = session;
  // If the customer has continued working, the next save asks.
  const isLatest = () =>
    !session.isOver && !editor.unsaved() && albums.every(([code, copy]) => saves.stored.get(code) === copy);
  if (!isLatest()) return;
  if ((await areStillStored(shop, albums)) || !isLatest()) return;
  editor.markLost();
  await save(session);
}

/**
 * If the project was renamed elsewhere in the meantime, takes over the new name, unless the customer has also renamed
 * it here.
 */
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
  // A print format that was added to the project has no stored album yet.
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
 * Stores the project as it is on the screen, or `as` another product, under a new code, which it returns. The original
 * album stays as the shop has it, even if it was saved elsewhere in the meantime, so that nobody's work is lost.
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
  const { albumCode: source } = album.context;
  // Lets the shop make the copy, because it also copies photos that other people have added. Then replaces the copied
  // pages by those on the screen.
  const made = saves.isNew
    ? undefined
    : await copyStored(shop, { albumCode: source, productCode: session.product().productCode }, { projectName: name });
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
  // Without a copy by the shop, for example because the project was deleted or is no longer shared, photos may be
  // missing.
  const missing = copy ? [] : await photosNotThere(shop, [stored]);
  if (!('success' in missing) && missing.length)
    toasts.error('toaster.photos_missing', { value1: shortList(missing.map((each) => each.name)) });
  return albumCode;
}

/**
 * Deletes albums in the shop that the project no longer has. If the first album is among them, another one takes its
 * place.
 */
async function dropAlbums(session: ProjectSession, albums: readonly NamedAlbum[]): Promise<void> {
  const { shop, editor, toasts } = session;
  const { deletedLines, stored } = session.saves;
  const [first] = albums;
  const there = new Set(albums.map(({ context }) => context.albumCode));
  const gone = [...stored.keys()].filter((albumCode) => !there.has(albumCode));
  const lines = gone.length ? [...(await cartLines(shop))] : [];
  for (const [albumCode, line] of lines) if (gone.includes(albumCode)) deletedLines.set(albumCode, line);
  for (const projectId of gone) {
    const successor = projectId === session.albumCode() && {
      isMasterDelete: true,
      nextProjectId: first!.context.albumCode,
      nextProductCode: first!.context.product.productCode,
      nextProjectNameUpdate: first!.name,
    };
    const reply = await shop.deleteProject({ projectId, ...successor });
    // The next save tries again to delete the album.
    if (!reply.success) toasts.error(problemOf(reply));
    else stored.delete(projectId);
  }
  if (!there.has(session.albumCode())) editor.replaceContext(first!.context);
}

/**
 * Opens a project again that was saved elsewhere. Neither overwrites the other version nor drops changes from here
 * without asking.
 */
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
  const own = session.unsaved() && (await askAboutOwn(session));
  if (own === 'copy') return continueInCopy(session, copyName(session));
  if (own === 'stay') return false;
  const albumCode = session.albumCode();
  // The other window may have changed the product, too.
  const record = await session.shop.getMyProjectDetail({ albumCode, onlyAlbumMaster: 'Yes' });
  const productCode = (record.success && record.data?.ProductCode) || session.product().productCode;
  await session.open({ productCode, albumCode });
  return false;
}

/** Whether the customer may copy the project. Its owner may have changed this since the project was opened. */
async function mayCopy({ albumCode, saves, shop }: ProjectSession): Promise<boolean> {
  const rights = await shop.showpreview({ albumCode: albumCode() });
  if (rights.success) saves.mayBeCopied.set(rights.data.allowDuplicate !== 'No');
  return saves.mayBeCopied();
}

/** Lets the customer keep the changes as a copy, or drop them. */
async function askAboutOwn(session: ProjectSession): Promise<'copy' | 'stay' | 'open'> {
  const canCopy = await mayCopy(session);
  const answer = await session.ask({
    title: 'web.unsaved_title',
    buttons: [
      { answer: 'stay', text: 'cancel' },
      { answer: 'open', text: 'web.unsaved_leave' },
      ...(canCopy ? [{ answer: 'copy', text: 'lite.editor_workspace.copy_title' } as const] : []),
    ],
  });
  return answer ?? 'stay';
}

/**
 * Continues with the project on the screen as a copy, while the shop keeps the original. Returns whether the open
 * project is saved. If the copy has to be opened first, returns false, and the customer has to repeat there what led to
 * the save.
 */
export async function continueInCopy(session: ProjectSession, name: string): Promise<boolean> {
  const { editor, projectName, saves } = session;
  if (session.kind.becomeCopy) {
    // An automatic save may be running.
    await canChangeNow(session);
    projectName.set(name);
    session.kind.becomeCopy(session);
    return save(session);
  }
  const albumCode = await saveAsCopy(session, name);
  if (!albumCode) return false;
  // Everything is in the copy, so that nothing is unsaved here. Not awaited, because leaving waits for the save that
  // called this function.
  editor.markSaved(editor.project());
  saves.storedName.set(projectName());
  void session.kind.switchToCopy(session, albumCode);
  return false;
}

export const copyName = ({ projectName, texts }: ProjectSession): string =>
  String(texts.instant('lite.editor_workspace.copy_name', { value1: projectName() }));

interface Failure {
  readonly kind: 'refused' | 'unanswered';
  readonly message?: string;
  readonly error?: Refusal['error'];
  /** Name of the album that failed, if there are several. */
  readonly part?: string;
}

async function tryAgain(session: ProjectSession, failure: Failure): Promise<boolean> {
  if (failure.kind === 'refused') {
    await session.user.checkSession();
    // Customers are asked for the password now, and the next save waits for it. Guests have no password and continue as
    // new guests.
    if (!session.user.user()) return save(session);
  }
  const { part } = failure;
  const reason = failure.kind === 'refused' ? 'false' : 'fatal';
  const known = reasonInTexts(session.texts, failure.error);
  // The shop may refuse this project for good, because it was ordered in the meantime or is no longer shared.
  const canCopy = failure.kind === 'refused' && (await mayCopy(session));
  const words = [
    known?.text ||
      failure.message ||
      (part ? 'se.prints.save_stopped' : `modal.project_save_err_descrption_for_${reason}`),
    failure.kind === 'refused' && !canCopy ? 'web.my_projects_copy_not_allowed' : [],
  ].flat();
  const answer = await session.ask({
    title: known?.title ?? 'modal.project_save_error_title',
    text: words.map((text) => String(session.texts.instant(text, { value1: part ?? '' }))).join('\n'),
    buttons: [
      ...(known && !known.mayPass
        ? [{ answer: 'stay', text: 'se.modal.project_ok_cta' } as const]
        : [
            { answer: 'reload', text: 'modal.project_reload_btn' } as const,
            { answer: 'retry', text: 'modal.project_save_retry_btn' } as const,
          ]),
      ...(canCopy ? [{ answer: 'copy', text: 'lite.editor_workspace.copy_title' } as const] : []),
    ],
  });
  // The browser asks once more, because unsaved changes would be lost.
  if (answer === 'reload') location.reload();
  if (answer === 'copy') return continueInCopy(session, copyName(session));
  return answer === 'retry' && save(session);
}
