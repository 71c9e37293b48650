import { listOf, maybe, number, record, text, usually, yesNo } from '../fields';
import { asPhone, type Filled, lang, oem, post, read } from '../operation';
import { projectListEntry } from '../records/projects';

/** Placeholder for saving only the project's name. The shop never replaces a stored document with it. */
const noDocument = 'dGVzdA==';

const writer: Filled = (_sender, request) => request['appVersion'];

/** Opening, saving and listing projects. `albumCode` is the project's own code, a UUID. */
export const projects = {
  /** Pages count from 0. With `isShared` "Yes", returns the projects that others share with the customer. */
  getMyProjectList: read('account/myprojectnew', 'user', {
    page: number,
    limit: number,
    langCode: lang,
    isShared: maybe<'Yes' | 'No'>('No'),
  }).answers({ data: listOf(projectListEntry), totalRecord: number }),

  /** For a project that was never saved, the answer has no `data`. */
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

  /** `text` is the project's document. It is blank if only a name was saved. */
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

  /** Refused with `error.detail` "project_already_opened" if another window has taken over the project since. */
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
      /** Names the editor in which the project will open again. */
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
      /** Albums of the other formats in an order of prints. This field and those below are only sent for prints. */
      relatedAlbumID: maybe<readonly { readonly AlbumId: string; readonly productCode: string }[]>(),
      masterProject: maybe<boolean>(),
      paperCode: maybe<string>(),
      envelopesCode: maybe<''>(),
    },
    {
      top: {
        application: 'IPHONE_APP',
        /**
         * JPEGs in Base64, one for each name in `fileindex`: "1" and, if the product has one, "frontcover". If no
         * picture could be drawn, the fields are missing and the shop keeps the former pictures.
         */
        byteArrayImage: maybe<readonly string[]>(),
        fileindex: maybe<readonly string[]>(),
      },
      limitMs: 300_000,
    },
  ).answers(),

  /** Registers the window that has taken over the project. Older windows can't save it any more. */
  setclienttimestamp: post('album/setclienttimestamp', 'user', {
    OEM: oem,
    albumCode: text,
    clientSaveTime: text,
  }).answers(),

  /** Saves the list of a project's photos that `getProjectImages` reads. */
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

  /** The last four fields are for the first of several print albums: the next one takes its place and name. */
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
