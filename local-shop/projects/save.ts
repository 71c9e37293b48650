import type { Area, Shop, User } from '../area';
import { productOf } from '../catalogue/catalogue';
import { timeText } from '../dates';
import { type Fields, Refusal, yes } from '../fields';
import { keepPhotos } from '../photos/project-photos';
import { acceptProjects, albumCodeOf, openProject, orderedProjects } from './access';
import { countsIn } from './counts';
import { customerFolders } from './folders';
import { writePhotoList } from './photo-list';
import type { StoredProject } from './tables';

/** "test" in Base64. Save requests that only name a project have this text instead of a document. */
const placeholder = 'dGVzdA==';

export const saving: Area = {
  'album/save': {
    token: 'user',
    async handle({ data, envelope, user }, shop) {
      const albumCode = albumCodeOf(data);
      const isNamed = data.text('albumXml') === placeholder;
      const document = isNamed ? '' : decoded(data);
      const thumbnails = isNamed ? [] : thumbnailsOf(envelope);
      shop.database.transaction(() => {
        const stored = openProject(shop, user, albumCode, 'allowEdit');
        if (isNamed) createOrRename(shop, user, albumCode, stored, data);
        else store(shop, user, albumCode, stored, document, data);
      });
      for (const { name: file, bytes } of thumbnails)
        await shop.files.write(`${customerFolders.thumbnails}/${albumCode}/Thumb/${file}.jpg`, bytes);
      await writePhotoList(shop, albumCode);
      return {};
    },
  },

  /** Only the client that opened the project last can save it. */
  'album/setclienttimestamp': {
    token: 'user',
    handle({ data, user }, shop) {
      const project = openProject(shop, user, albumCodeOf(data), 'allowEdit');
      const time = data.count('clientSaveTime');
      if (project) shop.database.run('update projects set clientSaveTime = ? where id = ?', time, project.id);
      return {};
    },
  },
};

/** Creates a project without pages, or renames a project and keeps its pages. */
function createOrRename(
  shop: Shop,
  user: User,
  albumCode: string,
  stored: StoredProject | undefined,
  data: Fields,
): number {
  const changed = timeText(shop.now());
  const projectName = data.filled('albumName');
  const photos = stored?.photos || keepPhotos(shop, user, stored?.userId ?? user.id, data.text('projectImages', ''));
  if (stored) {
    shop.database.update('projects', stored.id, { projectName, photos, changed, deleted: null });
    return stored.id;
  }
  return shop.database.insert('projects', {
    albumCode,
    userId: user.id,
    projectName,
    productCode: data.text('pid'),
    appVersion: data.text('appVersion', ''),
    photos,
    created: changed,
    changed,
  });
}

function store(
  shop: Shop,
  user: User,
  albumCode: string,
  stored: StoredProject | undefined,
  document: string,
  data: Fields,
): void {
  const clientSaveTime = data.count('clientSaveTime', stored?.clientSaveTime ?? 0);
  if (stored && clientSaveTime !== stored.clientSaveTime)
    throw new Refusal('openElsewhere', {
      error: { detail: 'project_already_opened' },
    });
  // An ordered project is printed as it was paid for, so changes need a copy.
  if (orderedProjects(shop, [albumCode]).size)
    throw new Refusal('projectOrdered', {
      error: { detail: 'project_ordered' },
    });
  if (!stored?.document) refuseCopies(shop, user, document);
  const productCode = data.filled('pid');
  shop.database.update('projects', createOrRename(shop, user, albumCode, stored, data), {
    productCode,
    appVersion: data.text('appVersion', ''),
    document,
    ...countsIn(document, productOf(productCode).kind),
    totalImages: data.count('totalImages', 0),
    coverCode: data.text('coverCode', '').trim(),
    paperCode: data.text('paperCode', ''),
    themeCode: data.text('themeCode', ''),
    photos: keepPhotos(shop, user, stored?.userId ?? user.id, data.text('projectImages', stored?.photos ?? '')),
    related: JSON.stringify(data.list('relatedAlbumID', []).map((each) => each.raw)),
    isMaster: data.flag('masterProject', true) ? 1 : 0,
    uploadInProgress: yes(data.flag('uploadInProgress', false)),
    clientSaveTime,
  });
}

/**
 * Refuses pages that were copied from a shared project which the customer may not duplicate. Copied pages keep their
 * ids.
 */
function refuseCopies(shop: Shop, user: User, document: string): void {
  const pages = (text: string) => [...text.matchAll(/ pageId="([\w-]+)"/g)].map(([, id]) => id);
  const own = new Set(pages(document));
  acceptProjects(shop, user);
  const foreign = shop.database
    .all<StoredProject>(
      `select * from projects where userId != ?1 and allowDuplicate != 'Yes' and deleted is null
       and id in (select sharedId from invitations where kind = 'project' and userId = ?1)`,
      user.id,
    )
    .find((project) => pages(project.document).some((id) => own.has(id)));
  if (foreign) throw new Refusal('copyNotAllowed');
}

/** Decodes the document. Refuses any other text, so that it can't replace a stored document. */
function decoded(data: Fields): string {
  const document = Buffer.from(data.text('albumXml'), 'base64').toString('utf8');
  if (!/^\s*(<\?xml[^>]*>\s*)?<template[\s>]/.test(document) || !/<\/template>\s*$/.test(document))
    throw new Refusal('projectIncomplete', {
      error: { detail: 'document_incomplete' },
    });
  return document;
}

function thumbnailsOf(envelope: Fields): { name: string; bytes: Buffer }[] {
  const names = envelope.texts('fileindex', []);
  return envelope.texts('byteArrayImage', []).flatMap((picture, index) => {
    const name = ['1', 'frontcover'].find((known) => known === names[index]);
    const bytes = Buffer.from(picture, 'base64');
    // An empty thumbnail doesn't replace the old one, and doesn't prevent the pages from being saved.
    return name && bytes.length > 100 ? [{ name, bytes }] : [];
  });
}
