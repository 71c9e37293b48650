import { type OptionKind, productOptions } from '#web/api/options';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { ProductOption } from '#web/document/context';
import { pricedChoice } from '#web/document/priced-choice';
import { chosenOption, offeredOptions, replacedOptions } from '#web/document/product-rules';
import { optionSource, pictureAddress } from '#web/photos/pictures/addresses';
import { inWindow } from '../layouts/layout-tools';
import type { ProjectSession } from '../project-session';
import type { Option, OptionPicker, Options } from './option-picker';

/** Address of a product picture in the shop, in a size for cards. */
function productPicture(name: string): string {
  const { RESOURCE_URL_AMAZON_LAMDA, AMAZON_BIGIMAGE_FOLDER_PATH } = EnvironmentConfig;
  return `${RESOURCE_URL_AMAZON_LAMDA}fit-in/400x400/${AMAZON_BIGIMAGE_FOLDER_PATH}${name}`;
}

const pictureOf = (productCode: string, kind: OptionKind, { code, thumb }: ProductOption): string | undefined =>
  kind === 'cover'
    ? thumb && productPicture(thumb)
    : pictureAddress(optionSource(productCode, kind, code), 400, EnvironmentConfig);

export const canChoose = ({ product }: ProjectSession, kind: OptionKind): boolean =>
  offeredOptions(product(), kind).length > 1;

/** Name of the option in use. */
export const chosenName = ({ product, editor }: ProjectSession, kind: OptionKind): string | undefined =>
  chosenOption(product(), editor.project(), kind)?.name;

/**
 * Lets the customer choose a cover, a paper or another option, as one step. Returns whether the customer has chosen
 * one. The editor itself handles everything that depends on the cover.
 */
export async function changeOption(
  session: ProjectSession,
  kind: OptionKind,
  words: Partial<Pick<Options, 'title' | 'button'>> = {},
): Promise<boolean> {
  const { context, editor, product } = session;
  const { code: priced, question: title } = productOptions[kind];
  const offered = offeredOptions(product(), kind).map((option): Option => {
    const { code, name, description: text } = option;
    return { code, name, text, picture: pictureOf(product().productCode, kind, option) };
  });
  const prices = session.prices
    .calculateOptionPrices(
      product().productCode,
      pricedChoice(editor.project(), context()),
      offered.map(({ code }) => ({ [priced]: code })),
    )
    .then((found) => new Map(found.map((price, index) => [offered[index]!.code, price])));
  // Nothing is chosen yet in place of an option that the product no longer has.
  const isReplaced = replacedOptions(product(), editor.project()).includes(kind);
  const chosen = isReplaced ? undefined : chosenOption(product(), editor.project(), kind)?.code;
  const { OptionPicker: Picker } = await import('./option-picker');
  const code = await session.dialog<string, OptionPicker>(Picker, { size: 'lg', scrollable: true }, (dialog) =>
    dialog.begin({ title, button: 'settings.save_btn', options: offered, chosen, prices, ...words }),
  );
  if (code === undefined) return false;
  editor.change(`change_${kind}`, (project) => {
    if (code === chosen) return project;
    const changed = { ...project, [kind]: code };
    return kind === 'cover' ? inWindow(session, changed) : changed;
  });
  return true;
}
