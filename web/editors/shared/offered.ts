/*
 * Asks the shop for a product's editors and keeps a refusal apart from other failures, so that
 * callers can offer another try.
 */
import { getPlatformForPayload } from '#web/core/platform';
import type { ProjectSession } from './project-session';

/** Whether the shop offers a product in this editor on this platform. */
export async function isOffered(
  { kind, shop }: Pick<ProjectSession, 'kind' | 'shop'>,
  productCode: string,
): Promise<'offered' | 'not-offered' | 'unanswered'> {
  const reply = await shop.getAvailableEditor({ productCode, platform: getPlatformForPayload() ?? '' });
  if (!reply.success) return reply.reason === 'refused' ? 'not-offered' : 'unanswered';
  // One matching name is enough. A missing list counts as not offered.
  return kind.offeredAs.some((name) => reply.data.availableEditors?.[name] === true) ? 'offered' : 'not-offered';
}
