import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesOf } from './files';

/**
 * Writes one file with all icons that the page uses. An icon counts as used if its name occurs in quotes in the
 * sources, so that no list has to be maintained.
 */
export function writeIcons(root: string): void {
  const nodes: Record<string, [tag: string, attributes: Record<string, string>][]> = JSON.parse(
    readFileSync(join(root, 'node_modules/@tabler/icons/tabler-nodes-outline.json'), 'utf8'),
  );
  const names = new Set<string>();
  for (const file of filesOf(join(root, 'web'), /\.(ts|html)$/)) {
    for (const [, name] of readFileSync(file, 'utf8').matchAll(/(?<=["'`])([a-z][a-z0-9-]*)(?=["'`])/g)) {
      if (Object.hasOwn(nodes, name!)) names.add(name!);
    }
  }
  const symbols = [...names].sort().map((name) => {
    const shapes = nodes[name]!.map(([tag, attributes]) => {
      const written = Object.entries(attributes).map(([key, value]) => ` ${key}="${value}"`);
      return `<${tag}${written.join('')}/>`;
    });
    return `<symbol id="${name}" viewBox="0 0 24 24">${shapes.join('')}</symbol>`;
  });
  const file = join(root, 'web/assets/icons.svg');
  const icons = `<svg xmlns="http://www.w3.org/2000/svg">\n${symbols.join('\n')}\n</svg>\n`;
  // Writes the file only if it has changed, so that watchers aren't triggered for nothing.
  if (existsSync(file) && readFileSync(file, 'utf8') === icons) return;
  mkdirSync(join(root, 'web/assets'), { recursive: true });
  writeFileSync(file, icons);
}
