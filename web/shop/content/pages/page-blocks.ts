import { EnvironmentConfig } from '#web/core/edition/environment';
import { isRecord } from './entry';
import type { Device } from './page-query';

/** The contents of a block, which its component renders. */
export type BlockRecord = Readonly<Record<string, unknown>>;

export interface PlacedBlock {
  /** Identifies the block. Stays the same for the same block of the same page. */
  readonly key: string;
  /** Key of the component in the block registry. Blocks without a template can't be shown. */
  readonly template: string | null;
  readonly record: BlockRecord;
}

/** Fields in which entries of the older content name their template. Each kind of entry has its own. */
const olderDesigns = [
  'selectDesign',
  'cComponentCode',
  'heroBannerDesignVersion',
  'txtBlockSelectDesignTemplate',
  'imageBoxCarouselDesignVersion',
  'bodyTxtSelectDesign',
  'testimonialBlockDesign',
  'templateCode',
];

const firstText = (...values: unknown[]): string | null =>
  values.find((value): value is string => typeof value === 'string' && value !== '') ?? null;

/** The blocks of a page, header or footer that this kind of window shows, in their order. */
export function placeBlocks(blocks: unknown, device: Device, page: string): PlacedBlock[] {
  if (!Array.isArray(blocks)) return [];
  return blocks.flatMap((block: unknown, index) =>
    isRecord(block) && block[device] !== false && isForEdition(block)
      ? [place(block, `${page}-${(block['id'] as number) ?? `at-${index}`}`)]
      : [],
  );
}

/** Whether a block or tile belongs to this edition. Several shops share pages, from which some parts are left out. */
export const isForEdition = ({ doNotDisplayOn }: { readonly doNotDisplayOn?: unknown }): boolean =>
  !Array.isArray(doNotDisplayOn) || !doNotDisplayOn.includes(EnvironmentConfig.oemCode);

function place(block: BlockRecord, key: string): PlacedBlock {
  // Members such as "component_title_text" are texts of the block, not its record.
  const wrapper = Object.keys(block).find((name) => /^(component|dynamic)_/.test(name) && !name.endsWith('_text'));
  const wrapped = wrapper ? block[wrapper] : undefined;
  const record = [wrapped].flat().find(isRecord) ?? block;
  const template = wrapper?.startsWith('dynamic_')
    ? firstText(block['type'], record['type'])
    : firstText(block['design'], record['design'], ...olderDesigns.map((name) => block[name]));
  const own = (name: string) => record[name] ?? block[name];
  return {
    key,
    template,
    record: {
      ...record,
      design: own('design') ?? template,
      height: own('height'),
      backgroundColor: own('backgroundColor'),
    },
  };
}
