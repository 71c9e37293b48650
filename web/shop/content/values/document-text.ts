import type { RichText, RichTextNode } from '../pages/page';

interface Asset {
  title?: string;
  description?: string;
  file?: { url?: string };
}

/** The other form of rich text in the shop's content: one document whose nodes have a `nodeType`. */
export interface TextDocument {
  nodeType?: string;
  value?: string;
  marks?: readonly { type?: string }[];
  data?: { uri?: string; target?: { fields?: Asset } };
  content?: readonly TextDocument[];
}

const types: Readonly<Record<string, RichTextNode>> = {
  paragraph: { type: 'paragraph' },
  blockquote: { type: 'quote' },
  hyperlink: { type: 'link' },
  // These lead to entries and files of the previous content server, which have no address here.
  'entry-hyperlink': { type: 'link' },
  'asset-hyperlink': { type: 'link' },
  'unordered-list': { type: 'list' },
  'ordered-list': { type: 'list', format: 'ordered' },
  'list-item': { type: 'list-item' },
};

/** Converts a document to the rich text format that pages are rendered from. */
export const textOfDocument = (document: TextDocument | null | undefined): RichText =>
  (document?.content ?? []).map(nodeOf);

function nodeOf(node: TextDocument): RichTextNode {
  if (node.nodeType === 'text')
    return {
      type: 'text',
      text: node.value,
      ...Object.fromEntries((node.marks ?? []).map(({ type }) => [type, true])),
    };
  if (node.nodeType === 'embedded-asset-block') {
    const { title, description, file } = node.data?.target?.fields ?? {};
    return file?.url ? { type: 'image', image: { url: file.url, alternativeText: description || title } } : {};
  }
  const level = /^heading-([1-6])$/.exec(node.nodeType ?? '')?.[1];
  return {
    ...(level ? { type: 'heading', level: Number(level) } : types[node.nodeType ?? '']),
    url: node.data?.uri,
    children: textOfDocument(node),
  };
}
