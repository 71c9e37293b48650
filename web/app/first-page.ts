import { readUserInfo } from '#web/api/session/user-info';
import { firstRoute, getStaticPagesUrls } from '#web/core/edition/globals';
import { fetchFirstPicture } from '#web/shop/content/pages/first-picture';
import { requestFirstPage } from '#web/shop/content/pages/page-request';
import { pageSlugs } from './page-slugs';

/** Screens that fill the whole window. They have no content page, and no placeholder in the shape of one. */
const ownWindow = new RegExp(
  `^/(pro|lite|editor|create|preview|threejs|(app/)?${getStaticPagesUrls().UPLOAD_FOTO})([/?]|$)`,
);

/** Requests the first page before the program has loaded, and shows the page's large picture. */
export async function requestFirstPicture(): Promise<HTMLImageElement | undefined> {
  if (ownWindow.test(firstRoute)) {
    document.getElementById('start')?.replaceChildren();
    return undefined;
  }
  // If the page can't be loaded, the program will report it.
  const page = await requestFirstPage(pageSlugs(firstRoute, readUserInfo() !== null)[0]!).catch(() => null);
  const picture = fetchFirstPicture(page);
  if (!picture) return undefined;
  document.querySelector('.start-picture')?.append(picture);
  return picture;
}
