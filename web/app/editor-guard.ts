import { inject } from '@angular/core';
import {
  type ActivatedRouteSnapshot,
  type CanActivateFn,
  NavigationCancel,
  NavigationEnd,
  Router,
  type UrlTree,
} from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { DataService } from '#web/api/data-service';
import { type ShopEditor, SIMPLE_EDITORS } from '#web/api/operations/catalogue';
import { problemOf } from '#web/api/reply';
import { DOORS } from '#web/core/doors';
import { loadEditorTexts } from '#web/core/language/texts';
import { staysOpen } from '#web/core/leaving';
import { getPlatformForPayload } from '#web/core/platform';
import { Toasts } from '#web/core/toasts';
import { ProjectAhead } from '#web/projects/project-ahead';

export type EditorWord = 'pro' | 'lite' | 'editor';

/** The editors in which the shop must offer a product that opens under each route. */
const editorsOf: Readonly<Record<EditorWord, readonly ShopEditor[]>> = {
  pro: ['VIREO-PRO'],
  lite: SIMPLE_EDITORS,
  editor: SIMPLE_EDITORS,
};

type Address = Partial<Record<'productCode' | 'productId' | 'projectId' | 'albumCode' | 'sessionId', string>>;

/** What an address opens. The simple editor has its project in the query, and prints have their product there. */
function addressOf({ params, queryParams }: ActivatedRouteSnapshot) {
  const address = { ...queryParams, ...params } as Address;
  const { projectId, albumCode = projectId, productId, productCode = productId, sessionId } = address;
  return { productCode, albumCode, sessionCode: sessionId };
}

/**
 * The address with the chosen size in the path, or undefined if it's already there. Older links have the chosen size in
 * the query, after the product with which the project was started.
 */
function addressInChosenSize({ params, queryParams }: ActivatedRouteSnapshot, url: string): UrlTree | undefined {
  const { productCode } = params as Address;
  const { productId } = queryParams as Address;
  if (!productCode || !productId || productId === productCode) return undefined;
  const address = inject(Router).parseUrl(url.replace(`/${productCode}/`, `/${encodeURIComponent(productId)}/`));
  delete address.queryParams['productId'];
  return address;
}

/** The address of a new project, if there is a product but no project. */
function addressOfNew(route: ActivatedRouteSnapshot, url: string): UrlTree | undefined {
  const { productCode, albumCode } = addressOf(route);
  if (!productCode || albumCode) return undefined;
  const address = inject(Router).parseUrl(url);
  address.queryParams['albumCode'] = crypto.randomUUID();
  return address;
}

const wholeAddress = (route: ActivatedRouteSnapshot, url: string): UrlTree | undefined =>
  addressInChosenSize(route, url) ?? addressOfNew(route, url);

/** Requests the project and the editor's texts while the shop checks whether the editor may open the project. */
export const openAhead: CanActivateFn = (route, { url }) => {
  if (staysOpen(inject(Router))) return true;
  const whole = wholeAddress(route, url);
  if (whole) return whole;
  const { productCode, albumCode, sessionCode } = addressOf(route);
  // A session in the address may raise a question, which would close again as soon as the editor opens.
  if (productCode && albumCode && !sessionCode) inject(ProjectAhead).begin({ productCode, albumCode });
  // The code that needs the texts requests them again, and handles a failure then.
  loadEditorTexts().catch(() => undefined);
  return true;
};

/** Guard of an editor's routes: opens only for products that the shop offers with this editor on this platform. */
export const offersEditor =
  (word: EditorWord): CanActivateFn =>
  async (route, { url }) => {
    const router = inject(Router);
    // All guards run at the same time. During a redirect to the chosen size, customers must not be told that the former
    // size is no longer sold.
    if (staysOpen(router) || wholeAddress(route, url)) return true;
    const toasts = inject(Toasts);
    const ahead = inject(ProjectAhead);
    const { productCode = '', albumCode } = addressOf(route);
    // Without a project, this editor shows the projects that were open last time. The shop has already allowed those.
    if (word === 'editor' && !productCode) return true;
    const platform = getPlatformForPayload() ?? '';
    const shop = inject(DataService);
    const storedProduct = async () => {
      const project = albumCode && (await shop.getMyProjectDetail({ albumCode, onlyAlbumMaster: 'Yes' }));
      return (project && project.success && project.data?.ProductCode) || undefined;
    };
    if (!productCode) {
      const productId = await storedProduct();
      if (productId)
        return router.createUrlTree([word, albumCode], { queryParams: { ...route.queryParams, productId } });
    }
    const reply = await shop.getAvailableEditor({ productCode, platform });
    if (reply.success && editorsOf[word].some((editor) => reply.data.availableEditors?.[editor] === true)) {
      // Older links to prints have the product in the path. The formats of prints belong together and are opened by the
      // project alone.
      if (word !== 'lite' || !route.params['productCode'] || reply.data.Preview !== 'PRINT') return true;
      const queryParams = { ...route.queryParams, previewType: 'PRINT', productId: productCode };
      return router.createUrlTree([word, albumCode], { queryParams });
    }
    ahead.forget();
    // The address may name a former product of the project, which is no longer sold.
    const current = await storedProduct();
    if (current && current !== productCode)
      return router.parseUrl(url.replace(encodeURIComponent(productCode), encodeURIComponent(current)));
    toasts.error(reply.success ? 'web.editor_unavailable_subtitle' : problemOf(reply));
    // At the start of the program there is no page to stay on.
    return router.navigated ? false : router.parseUrl('/');
  };

const project = /^[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}$/i;

/**
 * Lets the customer choose an editor for a product while the current page stays open. The product may be followed by
 * the code of a project, by a theme after the word "design", and in links to prints by the paper.
 */
export const openProduct: CanActivateFn = ({ params, data, firstChild }) => {
  const router = inject(Router);
  const doors = inject(DOORS);
  const isStart = !router.navigated;
  const more = firstChild?.url.map(({ path }) => path) ?? [];
  const settled = router.events.pipe(filter((event) => event instanceof (isStart ? NavigationEnd : NavigationCancel)));
  void firstValueFrom(settled).then(() =>
    doors.openEditor({
      productCode: String(params['productCode']),
      albumCode: more.find((part) => project.test(part)),
      themeId: more.includes('design') ? more[more.indexOf('design') + 1] : undefined,
      paperCode: data['namesPaper'] ? more.find((part) => !project.test(part)) : undefined,
    }),
  );
  return isStart ? router.parseUrl('/') : false;
};
