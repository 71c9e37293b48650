import { listOf, maybe, number, record, text, usually, yesNo } from '../fields';
import { asPhone, type Filled, lang, oem, post, read } from '../operation';
import { projectListEntry } from '../records/projects';

/** Stands for a document in a save that only names the project. The shop never puts it in place of a stored one. */
const noDocument = 'dGVzdA==';

const writer: Filled = (_sender, request) => request['appVersion'];

/** Opening, saving and listing projects. `albumCode` is the project's own code, a UUID. */
export const projects = {
  /** Pages count from 0. `isShared` "Yes" answers what others share with the customer. */
  getMyProjectList: read('account/myprojectnew', 'user', {
    page: number,
    limit: number,
    langCode: lang,
    isShared: maybe<'Yes' | 'No'>('No'),
  }).answers({ data: listOf(projectListEntry), totalRecord: number }),

  /** A project that was never saved answers without `data`. */
  getMyProjectDetail: read('account/projectdetail', 'user', {
    albumCode: text,
    onlyAlbumMaster: yesNo,
    langCode: lang,
  }).answers({
    data: maybe(
      record({
        albumCode: text,
        ProductCode: text,
        /** Name of the project. */
        ProductName: text,
        AppVersion: text,
        Page: number,
        PageCount: number,
        /** IDs of photos joined by ",". */
        projectImages: text,
        relatedAlbumID: listOf(record({ AlbumId: text, isDeleted: yesNo, productCode: text })),
        pages: listOf(record({ name: text })),
      }),
    ),
  }),

  getAlbumData: read(
    'account/myalbums',
    'user',
    { page: number, limit: number, fromMobile: 'No', OEM: oem, keyWord: '' },
    asPhone,
  ).answers(),

  /** The project's document in `text`; blank while nothing but a name was saved. */
  getProjectXml: read(
    'album/projectxml',
    'user',
    { albumCode: text, oemCode: oem },
    { reply: 'text', idleMs: 30_000 },
  ).answers({ text: text }),

  /** Creates a project without pages, or renames one. */
  saveCurrentProjectName: post(
    'album/save',
    'user',
    {
      /** Product code. */
      pid: text,
      OEM: oem,
      numberOfPages: '0',
      fromMobile: 'No',
      /** Name of the project. */
      albumName: text,
      albumXml: noDocument,
      /** Stored names of photos joined by ",". */
      projectImages: maybe(''),
      langCode: lang,
      tag: '',
      authorComment: 'saving',
      coverCode: ' ',
      albumCode: text,
      appVersion: text,
      themeId: '0',
    },
    { top: { application: writer } },
  ).answers(),

  /** Refused with `error.detail` "project_already_opened" when another window took the project over since. */
  getAlbumSave: post(
    'album/save',
    'user',
    {
      pid: text,
      OEM: oem,
      numberOfPages: number,
      totalImages: number,
      totalPrints: number,
      fromMobile: 'No',
      albumName: text,
      projectImages: text,
      lastsequencetype: maybe<'manual' | ''>(''),
      coverCode: text,
      langCode: lang,
      tag: '',
      orientation: maybe<'landscape' | 'portrait' | ''>(''),
      authorComment: '',
      /** Names the editor, which opens the project again. */
      appVersion: text,
      platformName: maybe<string>(),
      albumCode: text,
      /** Base64 of the document. */
      albumXml: text,
      themeCode: maybe(''),
      /** Unix time in whole seconds, the one registered with `setclienttimestamp`. */
      clientSaveTime: text,
      defaultTheme: '',
      uploadInProgress: yesNo,
      /** The other boxes of the same order. This field and those below are sent only for prints. */
      relatedAlbumID: maybe<readonly { readonly AlbumId: string; readonly productCode: string }[]>(),
      masterProject: maybe<boolean>(),
      paperCode: maybe<string>(),
      envelopesCode: maybe<''>(),
    },
    {
      top: {
        application: 'IPHONE_APP',
        /**
         * Base64 of JPEGs, one for each name in `fileindex`: "1" and, where it has one, "frontcover". Missing where no
         * picture could be made: the shop keeps the former ones.
         */
        byteArrayImage: maybe<readonly string[]>(),
        fileindex: maybe<readonly string[]>(),
      },
      limitMs: 300_000,
    },
  ).answers(),

  /** Registers the window that took the project over; older ones can't save any more. */
  setclienttimestamp: post('album/setclienttimestamp', 'user', {
    OEM: oem,
    albumCode: text,
    clientSaveTime: text,
  }).answers(),

  /** Keeps the list of a project's photos, which `getProjectImages` reads. */
  setAlbumImage: post(
    'album/setprojectimage',
    'user',
    { albumImageJson: text, albumCode: text },
    { top: { application: maybe('') } },
  ).answers(),

  setCopyProject: post('album/copyproject', 'user', {
    projectName: text,
    oldAlbum: text,
    newAlbum: text,
    productCode: text,
    copyIdPage: yesNo,
    oemCode: oem,
  }).answers(),

  /** The last four fields are for the first of several print boxes: the next one takes its place and name. */
  deleteProject: post('album/deleteproject', 'user', {
    projectId: text,
    isMasterDelete: maybe<boolean>(),
    nextProjectId: maybe<string>(),
    nextProductCode: maybe<string>(),
    nextProjectNameUpdate: maybe<string>(),
  }).answers(),

  /** Refused when the project may not be opened. */
  showeditor: read('album/showeditor', 'user', { albumCode: text, oemCode: oem }).answers(),

  showpreview: read('album/showpreview', 'user', { albumCode: text, oemCode: oem }).answers({
    data: record({
      allowEdit: usually,
      allowOrder: yesNo,
      allowDuplicate: usually,
      appVersion: text,
      projectImages: text,
    }),
  }),
};
