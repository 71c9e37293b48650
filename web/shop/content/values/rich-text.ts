import { EnvironmentConfig } from '#web/core/edition/environment';
import type { RichText, RichTextNode } from '../pages/page';
import { fileAddress } from './image-address';

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };
const escaped = (text: unknown): string =>
  typeof text === 'string' ? text.replace(/[&<>"']/g, (character) => entities[character] ?? character) : '';

/** Keeps the line breaks that editors use within paragraphs. */
const lines = (text: string) => text.replace(/\r?\n/g, '<br />');

/** Text styles and their tags, from the innermost to the outermost. */
const marks = [
  ['bold', 'strong'],
  ['italic', 'em'],
  ['underline', 'u'],
  ['strikethrough', 's'],
  ['code', 'code'],
] as const;

const nodesOf = (nodes: unknown): RichText =>
  Array.isArray(nodes) ? nodes.filter((node) => node && typeof node === 'object') : [];

/** Converts the server's rich text to HTML. Leaves out nodes of unknown kinds, and never treats texts as markup. */
export function renderRichText(nodes: RichText | null | undefined): string {
  return nodesOf(nodes).map(block).join('');
}

/** Whether there is anything to read. Cleared fields keep an empty paragraph. */
export const hasText = (nodes: RichText | null | undefined): boolean =>
  nodesOf(nodes).some((node) => !!node.text?.trim() || !!node.image || hasText(node.children));

function block(node: RichTextNode): string {
  const inside = () => nodesOf(node.children).map(inline).join('');
  switch (node.type) {
    case 'paragraph':
      return `<p>${inside()}</p>`;
    case 'quote':
      return `<blockquote>${inside()}</blockquote>`;
    case 'code':
      return `<pre><code>${inside()}</code></pre>`;
    case 'heading': {
      const level = Math.min(Math.max(Math.trunc(node.level ?? 2) || 2, 1), 6);
      return `<h${level}>${inside()}</h${level}>`;
    }
    case 'list':
      return node.format === 'ordered' ? `<ol>${inside()}</ol>` : `<ul>${inside()}</ul>`;
    case 'image':
      return `<img src="${escaped(fileAddress(node.image?.url, EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA))}" alt="${escaped(node.image?.alternativeText)}" />`;
    default:
      return inline(node);
  }
}

function inline(node: RichTextNode): string {
  const inside = () => nodesOf(node.children).map(inline).join('');
  switch (node.type) {
    case 'text':
      return marks.reduce(
        (text, [mark, tag]) => (node[mark] ? `<${tag}>${text}</${tag}>` : text),
        lines(escaped(node.text)),
      );
    case 'list-item':
      return `<li>${inside()}</li>`;
    case 'link':
      return node.url ? `<a href="${escaped(node.url)}">${inside()}</a>` : inside();
    case 'list':
      return block(node);
    default:
      return '';
  }
}
