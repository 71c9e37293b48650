import { readUserInfo } from '#web/api/session/user-info';
import { firstRoute, getStaticPagesUrls } from '#web/core/edition/globals';
import { fetchFirstPicture } from '#web/shop/content/pages/first-picture';
import { requestFirstPage } from '#web/shop/content/pages/page-request';
import { pageSlugs } from './page-slugs';

/** Editors, previews and the phone's page take the whole window: nothing of a shop page stands in for them, and they have none. */
const ownWindow = new RegExp(
  `^/(pro|lite|editor|create|preview|threejs|(app/)?${getStaticPagesUrls().UPLOAD_FOTO})([/?]|$)`,
);

/** Asks for the first page before the program is there that shows it, and puts its large picture into the window. */
export async function requestFirstPicture(): Promise<HTMLImageElement | undefined> {
  if (ownWindow.test(firstRoute)) {
    document.getElementById('start')?.replaceChildren();
    return undefined;
  }
  // When the page can't be had, the program will say so.
  const page = await requestFirstPage(pageSlugs(firstRoute, readUserInfo() !== null)[0]!).catch(() => null);
  const picture = fetchFirstPicture(page);
  if (!picture) return undefined;
  document.querySelector('.start-picture')?.append(picture);
  return picture;
}
