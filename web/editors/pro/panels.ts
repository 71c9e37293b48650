/*
 * Describes the panels of this editor as data: an id, an icon, a text, a condition and either a
 * component to load or an action to run. The conditions are functions of the session, so they give
 * the current answer whenever they are called. Most of them combine a right of the product with
 * `isFinished`, which closes design tools to customers of a ready-made card or print. Panel
 * components are imported inside `load`, so their code isn't fetched until a panel is needed.
 */
import type { Right } from '#web/api/records/product-settings';
import type { ResourceKind } from '#web/document/designs/resources/read-resources';
import { productKind } from '#web/document/product-traits';
import { DesignStore } from '#web/editors/shared/design/design-store';
import { hasThemes, showThemes } from '#web/editors/shared/design/themes/choose-theme';
import { bringThemePhotos } from '#web/editors/shared/design/themes/theme-photos';
import { isAllowed } from '#web/editors/shared/objects/rights';
import { layoutsPanel as usualLayouts } from '#web/editors/shared/panel';
import type { EditorPanel } from '#web/editors/shared/panel-place';
import { ProjectPhotos } from '#web/editors/shared/photos/project-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { offerPhotos } from './auto-design/first-steps';

type Applies = (session: ProjectSession) => boolean;

/**
 * Whether the project is a finished design of a card or wall picture. Customers change only its photos and texts,
 * designers everything.
 */
export const isFinished = ({ product, editor, user }: ProjectSession): boolean =>
  ['INPAGE', 'RETRO'].includes(productKind(product().preview)) &&
  user.user()?.isDesigner !== 'Yes' &&
  editor.project().pages.some(({ idPageId }) => idPageId);

/**
 * Takes the setting first and returns the condition, so that a panel can be declared before there
 * is a session. Both parts must hold: a right that the product grants still doesn't count in a
 * finished design.
 */
const mayDesign =
  (setting: Right): Applies =>
  (session) =>
    isAllowed(session, setting) && !isFinished(session);

/**
 * The kind serves twice, as the panel's id and as the input that tells the shared component what
 * to list. `HintBubble` compares the ids of offered panels with the kind of the selected object,
 * so 'background' and 'overlay' must stay equal to those element types.
 */
const resources = (kind: ResourceKind, icon: string, text: string, applies: Applies): EditorPanel => ({
  id: kind,
  icon,
  text: `resources.menu_${text}`,
  load: async () => (await import('#web/editors/shared/design/resource-panel')).ResourcePanel,
  inputs: { kind },
  applies,
});

export const backgrounds = resources('background', 'texture', 'background', mayDesign('isBackgroundAllowed'));
export const overlays = resources('overlay', 'layers-intersect', 'overlay', mayDesign('isOverlayAllowed'));
export const cliparts = resources('clipart', 'sticker', 'clipart', mayDesign('isClipartAllowed'));
export const masks = resources('mask', 'mask', 'mask', mayDesign('isMaskAllowed'));
/** The panel offers borders as well as frames, so either right is enough. */
export const frames = resources(
  'frame',
  'frame',
  'frame',
  (session) => mayDesign('isFrameAllowed')(session) || mayDesign('PH_brd_color')(session),
);

export const textsPanel: EditorPanel = {
  id: 'texts',
  icon: 'typography',
  text: 'resources.menu_text',
  load: async () => (await import('./texts/texts-panel')).TextsPanel,
  applies: mayDesign('isTextAllowed'),
};

export const designsPanel: EditorPanel = {
  id: 'designs',
  icon: 'template',
  text: 'resources.menu_design',
  load: async () => (await import('#web/editors/shared/design/designs-panel')).DesignsPanel,
  // Doesn't ask `isFinished`, so customers keep this panel in a finished design. Without any
  // designs it still appears for those who may save one.
  applies: ({ product, get }) => {
    const { designs, maySave } = get(DesignStore);
    return productKind(product().preview) !== 'PRINT' && (designs().length > 0 || maySave());
  },
  // Counts the library, while `applies` looks at `designs`, so the panel can be offered with a
  // count of 0.
  count: ({ get }) => get(DesignStore).library().length,
};

export const themes: EditorPanel = {
  id: 'themes',
  icon: 'palette',
  text: 'resources.menu_theme',
  // Runs an action instead of loading a component. Nothing follows unless a theme was put on. For
  // designers the theme's photos come first and are awaited, because the last line then looks at
  // the project's photos: only if there are still none is the customer asked for some.
  async run(session) {
    const designs = session.get(DesignStore);
    const isWorn = await showThemes(session, designs);
    if (isWorn && designs.isDesigner()) await bringThemePhotos(session, designs, session.get(ProjectPhotos));
    if (isWorn && !session.editor.project().photos.length) await offerPhotos(session);
  },
  // On an INPAGE product themes stay available even in a finished design. `isFinished` can
  // otherwise be true only for RETRO, so the second half hides them just for finished prints.
  applies: (session) =>
    hasThemes(session) && (productKind(session.product().preview) === 'INPAGE' || !isFinished(session)),
};

/**
 * The usual panel with a stricter condition. `applies` must come after the spread, or the usual
 * one would overwrite it.
 */
export const layoutsPanel: EditorPanel = {
  ...usualLayouts,
  // The `!` relies on the shared panel having a condition of its own; if that were removed, this
  // call would throw.
  applies: (session) => usualLayouts.applies!(session) && !isFinished(session),
};
