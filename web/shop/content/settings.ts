/** Where the shop keeps its pages and pictures. */
export const contentServer = (): string => `${globalThis.window?.shopAddress ?? ''}/content`;
export const pictureStore = (): string => `${globalThis.window?.shopAddress ?? ''}/resizer/`;
