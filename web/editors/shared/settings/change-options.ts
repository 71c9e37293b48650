import type { ChosenOptions } from '#web/api/price';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { ProductInfo, ProductOption } from '#web/document/context';
import { pricedChoice } from '#web/document/priced-choice';
import { coverOf, hasCover, optionOf } from '#web/document/product-rules';
import type { Project } from '#web/document/project';
import { optionSource, pictureAddress } from '#web/photos/pictures/addresses';
import { inWindow } from '../layouts/layout-tools';
import type { ProjectSession } from '../project-session';
import type { Option, OptionPicker, Options } from './option-picker';

/** Kinds of options with which a product can be ordered. */
export type OptionKind = 'cover' | 'paper' | 'envelope';

interface OptionRules {
  readonly title: string;
  /** Name of the option in the price list. */
  readonly priced: keyof ChosenOptions;
  readonly options: (product: ProductInfo) => readonly Option[];
  readonly chosen: (product: ProductInfo, project: Project) => Pick<Option, 'code' | 'name'> | undefined;
}

const rules: Readonly<Record<OptionKind, OptionRules>> = {
  cover: {
    title: 'settings.cover_type_setting_title',
    priced: 'coverCode',
    options: ({ covers, preview }) =>
      hasCover(preview)
        ? covers.map(({ coverCode: code, title: name, description: text, thumb }) => {
            const picture = thumb && productPicture(thumb);
            return { code, name, text, picture };
          })
        : [],
    chosen(product, { cover }) {
      const info = hasCover(product.preview) ? coverOf(product, cover) : undefined;
      return info && { code: info.coverCode, name: info.title };
    },
  },
  paper: {
    title: 'settings.paper_type_setting_title',
    priced: 'paperCode',
    options: ({ papers, productCode }) => papers.map(withPicture(productCode, 'paper')),
    chosen: ({ papers }, { paper }) => optionOf(papers, paper),
  },
  envelope: {
    title: 'settings.envelope_type_setting_title',
    priced: 'envelopesCode',
    options: ({ envelopes, productCode }) => envelopes.map(withPicture(productCode, 'envelope')),
    chosen: ({ envelopes }, { envelope }) => optionOf(envelopes, envelope),
  },
};

/** Address of a product picture in the shop, in a size for cards. */
function productPicture(name: string): string {
  const { RESOURCE_URL_AMAZON_LAMDA, AMAZON_BIGIMAGE_FOLDER_PATH } = EnvironmentConfig;
  return `${RESOURCE_URL_AMAZON_LAMDA}fit-in/400x400/${AMAZON_BIGIMAGE_FOLDER_PATH}${name}`;
}

const withPicture =
  (productCode: string, kind: 'paper' | 'envelope') =>
  ({ code, name, description: text }: ProductOption): Option => {
    const picture = pictureAddress(optionSource(productCode, kind, code), 400, EnvironmentConfig);
    return { code, name, text, picture };
  };

export const canChoose = ({ product }: ProjectSession, kind: OptionKind): boolean =>
  rules[kind].options(product()).length > 1;

/** Name of the cover, paper or envelope in use. */
export const chosenName = ({ product, editor }: ProjectSession, kind: OptionKind): string | undefined =>
  rules[kind].chosen(product(), editor.project())?.name;

/**
 * Lets the customer choose a cover, a paper or an envelope, as one step. Returns whether the customer has chosen one.
 * The editor itself handles everything that depends on the cover.
 */
export async function changeOption(
  session: ProjectSession,
  kind: OptionKind,
  words: Partial<Pick<Options, 'title' | 'button'>> = {},
): Promise<boolean> {
  const { editor, product } = session;
  const { title, priced, options: optionsOf, chosen: chosenOf } = rules[kind];
  const options = optionsOf(product());
  const prices = session.prices
    .calculateOptionPrices(
      product().productCode,
      pricedChoice(editor.project(), product()),
      options.map(({ code }) => ({ [priced]: code })),
    )
    .then((found) => new Map(found.map((price, index) => [options[index]!.code, price])));
  const chosen = chosenOf(product(), editor.project())?.code;
  const { OptionPicker: Picker } = await import('./option-picker');
  const code = await session.dialog<string, OptionPicker>(Picker, { size: 'lg', scrollable: true }, (dialog) =>
    dialog.begin({ title, button: 'settings.save_btn', options, chosen, prices, ...words }),
  );
  if (code === undefined) return false;
  editor.change(`change_${kind}`, (project) => {
    if (code === chosen) return project;
    const changed = { ...project, [kind]: code };
    return kind === 'cover' ? inWindow(session, changed) : changed;
  });
  return true;
}
