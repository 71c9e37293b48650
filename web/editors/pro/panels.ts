import type { Right } from '#web/api/records/product-settings';
import type { ResourceKind } from '#web/document/designs/resources/read-resources';
import { getEditorType } from '#web/document/product-rules';
import type { DesignStore } from '#web/editors/shared/design/design-store';
import { hasThemes, showThemes } from '#web/editors/shared/design/themes/choose-theme';
import { bringThemePhotos } from '#web/editors/shared/design/themes/theme-photos';
import { isAllowed } from '#web/editors/shared/objects/rights';
import { calendarPanel, type EditorPanel, layoutsPanel, photosPanel } from '#web/editors/shared/panel';
import type { ProjectPhotos } from '#web/editors/shared/photos/project-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { offerPhotos } from './auto-design/first-steps';

type Applies = (session: ProjectSession, designs: DesignStore) => boolean;

interface Entry extends Omit<EditorPanel, 'load' | 'applies'> {
  readonly applies?: Applies;
  /** Stands beside its name. */
  readonly count?: (designs: DesignStore) => number;
}

/** An entry of the rail opens a panel, or something of its own. */
export type RailEntry =
  | (Entry & Pick<EditorPanel, 'load'>)
  | (Entry & { readonly run: (session: ProjectSession, designs: DesignStore, photos: ProjectPhotos) => unknown });

/** Of a card or a wall picture with a finished design customers change photos and texts, designers everything. */
const isFinished = ({ product, editor, user }: ProjectSession): boolean =>
  ['INPAGE', 'RETRO'].includes(getEditorType(product().preview)) &&
  user.user()?.isDesigner !== 'Yes' &&
  editor.project().pages.some(({ idPageId }) => idPageId);

const mayDesign =
  (setting: Right): Applies =>
  (session) =>
    isAllowed(session, setting) && !isFinished(session);

const resources = (kind: ResourceKind, icon: string, text: string, applies: Applies): RailEntry => ({
  id: kind,
  icon,
  text: `resources.menu_${text}`,
  load: async () => (await import('#web/editors/shared/design/resource-panel')).ResourcePanel,
  inputs: { kind },
  applies,
});

/** In the order of the rail. */
export const panels: readonly RailEntry[] = [
  photosPanel,
  resources('background', 'texture', 'background', mayDesign('isBackgroundAllowed')),
  resources('overlay', 'layers-intersect', 'overlay', mayDesign('isOverlayAllowed')),
  resources('clipart', 'sticker', 'clipart', mayDesign('isClipartAllowed')),
  resources('mask', 'mask', 'mask', mayDesign('isMaskAllowed')),
  // Borders are there, too, which every product has.
  resources('frame', 'frame', 'frame', (session) => !isFinished(session)),
  {
    id: 'texts',
    icon: 'typography',
    text: 'resources.menu_text',
    load: async () => (await import('./texts/texts-panel')).TextsPanel,
    applies: mayDesign('isTextAllowed'),
  },
  {
    id: 'designs',
    icon: 'template',
    text: 'resources.menu_design',
    load: async () => (await import('#web/editors/shared/design/designs-panel')).DesignsPanel,
    applies: ({ product }, designs) =>
      getEditorType(product().preview) !== 'PRINT' && (designs.designs().length > 0 || designs.isDesigner()),
    count: (designs) => designs.library().length,
  },
  {
    id: 'themes',
    icon: 'palette',
    text: 'resources.menu_theme',
    run: async (session, designs, photos) => {
      const isWorn = await showThemes(session, designs);
      if (isWorn && designs.isDesigner()) await bringThemePhotos(session, designs, photos);
      if (isWorn && !session.editor.project().photos.length) await offerPhotos(session, photos);
    },
    applies: (session) =>
      hasThemes(session) && (getEditorType(session.product().preview) === 'INPAGE' || !isFinished(session)),
  },
  { ...layoutsPanel, applies: (session) => layoutsPanel.applies!(session) && !isFinished(session) },
  calendarPanel,
];
