import type { Area } from '../area';
import { say } from '../catalogue/words';
import { Refusal } from '../fields';
import { designData } from './data';

/** Packs of matching colours, pictures and fonts. */
export const packs: Area = {
  'pack/taglist': {
    token: 'default',
    handle({ language }) {
      const { de, en } = designData<Record<'de' | 'en', { tagName: string }[]>>('packs/tags');
      return { data: en.map((tag, index) => ({ ...tag, tagName: say([de[index]!.tagName, tag.tagName], language) })) };
    },
  },
  'pack/list': {
    token: 'default',
    handle({ data }) {
      const tags = data.codes('tagCode', 'ALL');
      const all = designData<{ tagCode: string }[]>('packs/list');
      return { data: tags.includes('ALL') ? all : all.filter(({ tagCode }) => tags.includes(tagCode)) };
    },
  },
  'pack/details': {
    token: 'default',
    handle({ data }) {
      const code = data.filled('packCode');
      const pack = designData<{ packCode: string }[]>('packs/details').find(({ packCode }) => packCode === code);
      if (!pack) throw new Refusal(`There is no design pack "${code}".`);
      return { data: pack };
    },
  },
};
