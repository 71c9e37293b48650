/**
 * Where customers' pictures and lists lie among the shop's files. The resource store serves exactly these folders, under
 * the same names; what they hold is found by codes that nobody can guess.
 */
export const customerFolders = {
  photos: 'el-normal',
  thumbnails: 'el-thumbs',
  photoLists: 'data/projects',
  invoices: 'invoices',
} as const;
