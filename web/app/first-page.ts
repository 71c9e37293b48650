import { readUserInfo } from '#web/api/session/user-info';
import { firstRoute } from '#web/core/edition/globals';
import { fetchFirstPicture } from '#web/shop/content/first-picture';
import { requestFirstPage } from '#web/shop/content/page-request';
import { pageSlugs } from './page-slugs';

/**
 * Asks for the first page while the program that will show it is still loading, and shows its large picture. Settles when
 * the picture can be seen, or there is none.
 */
export async function showFirstPicture(): Promise<void> {
  try {
    const picture = fetchFirstPicture(await requestFirstPage(pageSlugs(firstRoute, readUserInfo() !== null)[0]!));
    if (!picture) return;
    picture.className = 'object-fit-cover w-100 h-100';
    document.querySelector('.start-picture')?.append(picture);
    await picture.decode();
  } catch {
    // The page itself tells what is wrong.
  }
}
