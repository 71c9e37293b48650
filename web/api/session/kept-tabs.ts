import type { Identity } from './user-info';

/** A project that was open when the program ended. */
export interface KeptTab {
  readonly albumCode: string;
  readonly productCode: string;
  readonly name: string;
  readonly product: string;
  /** The number of copies to order, if the customer has chosen one. */
  readonly copies?: number;
}

/** Stores the tabs with their owner's number, because nobody else who signs in may see them. */
export const writeKeptTabs = (tabs: readonly KeptTab[], owner: Identity | null): string =>
  JSON.stringify({ owner: owner?.userId ?? owner?.Email ?? '', tabs });

/** The stored tabs of this customer. Empty if the text can't be read. Earlier versions stored the e-mail address. */
export function readKeptTabs(text: string | null, owner: Identity | null): readonly KeptTab[] {
  try {
    const kept = JSON.parse(text ?? '') as { readonly owner?: unknown; readonly tabs?: unknown } | null;
    const isOwner = !!kept?.owner && [owner?.userId, owner?.Email].includes(kept.owner as string);
    return isOwner && Array.isArray(kept.tabs) ? (kept.tabs as readonly unknown[]).filter(isKept) : [];
  } catch {
    return [];
  }
}

const isKept = (tab: unknown): tab is KeptTab =>
  typeof tab === 'object' &&
  ['albumCode', 'productCode', 'name', 'product'].every(
    (field) => typeof (tab as Record<string, unknown> | null)?.[field] === 'string',
  );
