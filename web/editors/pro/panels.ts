import { calendarPanel, type EditorPanel, layoutsPanel, photosPanel } from '#web/editors/shared/panel';

/** In the order of the rail. */
export const panels: readonly EditorPanel[] = [
  photosPanel,
  {
    id: 'texts',
    icon: 'typography',
    text: 'resources.menu_text',
    load: async () => (await import('./texts/texts-panel')).TextsPanel,
    applies: ({ product }) => product().settings['isTextAllowed'] !== false,
  },
  layoutsPanel,
  calendarPanel,
];
