import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { askAgain } from './ask-again';
import { type Given, given, listOf } from './fields';
import {
  type CategoryProductList,
  categoryProductList,
  type MenuCategory,
  menuCategory,
  type ProjectImageList,
  projectImageList,
} from './records/files';
import { readReply, refusalOf, type Reply } from './reply';

type File<Content> = Reply<{ data: Content }>;

const { RESOURCE_CONTAINER, LAYOUT_CONTAINER_PHOTOLIST, oemCode } = EnvironmentConfig;

/** Data that the shop provides as files, which can be read without signing in. */
export const staticFiles = {
  /** Categories of the menu in the header. */
  loadHeaderMenu: (): Promise<File<MenuCategory[]>> =>
    fetchWithCache(
      `${EnvironmentConfig.RESOURCE_URL_AMAZON}${RESOURCE_CONTAINER}${oemCode}/menu-desktop-${AppGlobals.lang}.json`,
      listOf(menuCategory),
    ),

  /** The current products of a menu category. */
  loadCategoryProductList: (code: string): Promise<File<CategoryProductList>> =>
    fetchFile(
      `${EnvironmentConfig.RESOURCE_URL_AMAZON}${RESOURCE_CONTAINER}${oemCode}/${encodeURIComponent(code)}_DESKTOP-${AppGlobals.lang}.json`,
      categoryProductList,
      'no-cache',
    ),

  /** The photos of a project. The number at the end of the address avoids cached versions. */
  getProjectImages: (albumCode: string): Promise<File<ProjectImageList>> =>
    fetchFile(
      `${EnvironmentConfig.RESOURCE_URL_AMAZON}${LAYOUT_CONTAINER_PHOTOLIST}${encodeURIComponent(albumCode)}/projectimages.json?${Date.now()}`,
      projectImageList,
    ),
};

const kept = new Map<string, { file: Promise<File<unknown>>; expiresAt: number }>();

/** Fetches an address once for all callers until the content expires. Failures aren't cached. */
function fetchWithCache<Content>(
  address: string,
  content = given<Content>(),
  lifetimeMs = 300_000,
): Promise<File<Content>> {
  const known = kept.get(address);
  if (known && Date.now() <= known.expiresAt) return known.file as Promise<File<Content>>;
  const file = fetchFile(address, content).then((reply) => {
    if (reply.success) kept.set(address, { file, expiresAt: Date.now() + lifetimeMs });
    else kept.delete(address);
    return reply;
  });
  kept.set(address, { file, expiresAt: Infinity });
  return file;
}

/** Fetches a file, and tries again if the store fails. This is safe, because fetching a file changes nothing. */
const fetchFile = <Content>(address: string, content: Given<Content>, cache?: RequestCache): Promise<File<Content>> =>
  askAgain.ask({
    key: address,
    ask: () => fetchOnce(address, content, cache),
  }) as Promise<File<Content>>;

async function fetchOnce<Content>(
  address: string,
  content: Given<Content>,
  cache: RequestCache = 'default',
): Promise<File<Content>> {
  try {
    const response = await fetch(address, { cache, signal: AbortSignal.timeout(30_000) });
    const reply = readReply(`{"data":${await response.text()}}`, response.status, 'bare');
    return reply.success ? { ...reply, data: content.read(reply['data']) } : reply;
  } catch (error) {
    return refusalOf(error);
  }
}
