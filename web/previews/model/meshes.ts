/** What a mesh of a product's model is covered with, according to its name. */
export type MeshRole =
  { readonly kind: 'page'; readonly page: number } | { readonly kind: 'paper' | 'glass' | 'neutral' | 'own' };

/** Returns the role of a mesh. Page numbers in names count from 0, and the only page of a product needs no number. */
export function meshRoleOf(name: string, meshMap: Readonly<Record<string, number>> = {}): MeshRole {
  const mapped = Object.hasOwn(meshMap, name) ? meshMap[name] : undefined;
  const page = mapped ?? pageInName(name);
  if (page !== undefined) return { kind: 'page', page };
  if (name.toLowerCase().includes('paper-color')) return { kind: 'paper' };
  if (name === 'glass-Material') return { kind: 'glass' };
  return { kind: name === 'restmodel' || name === 'mug' ? 'neutral' : 'own' };
}

function pageInName(name: string): number | undefined {
  const match = /^editor-page(?:[_-](\d+))?$/.exec(name);
  return match ? Number(match[1] ?? 0) : undefined;
}
