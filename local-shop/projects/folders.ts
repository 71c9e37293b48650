/**
 * Folders of customers' pictures and lists among the shop's files. The store serves exactly these folders, under the
 * same names. The addresses of their files contain codes that nobody can guess.
 */
export const customerFolders = {
  photos: 'el-normal',
  thumbnails: 'el-thumbs',
  photoLists: 'data/projects',
  invoices: 'invoices',
} as const;
