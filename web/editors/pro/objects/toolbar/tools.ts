import type { Type } from '@angular/core';
import type { Tool } from '#web/editors/shared/objects/rights';

/** A tool of the object toolbar: a single command, a menu of commands, a panel or a control. */
export type ToolButton =
  | { readonly command: string }
  | { readonly text: string; readonly icon: string; readonly commands: readonly string[] }
  /** The panel opens below the button. */
  | { readonly text: string; readonly icon: string; readonly panel: () => Promise<Type<unknown>> }
  /** The control is part of the toolbar itself, for example a list of fonts. */
  | { readonly control: () => Promise<Type<unknown>> };

/**
 * The buttons of all tools. `tool-rules.ts` decides which of them an object gets and in which order. Lock and delete
 * always come last.
 */
export const toolButtons: Partial<Record<Tool, ToolButton>> = {
  font: { control: async () => (await import('#web/editors/shared/texts/font-family-tool')).FontFamilyTool },
  fontSize: { control: async () => (await import('#web/editors/shared/texts/font-size-tool')).FontSizeTool },
  textColour: {
    text: 'topmenu.text_font_color_tooltip',
    icon: 'palette',
    panel: async () => (await import('#web/editors/shared/texts/colours/colour-choice')).ColourChoice,
  },
  capitals: { command: 'capitals' },
  bold: { command: 'bold' },
  italic: { command: 'italic' },
  textAlign: {
    text: 'topmenu.text_alignment_tooltip',
    icon: 'align-left',
    commands: ['text-left', 'text-center', 'text-right'],
  },
  border: {
    text: 'topmenu.photo_menu_border_tooltip',
    icon: 'border-outer',
    panel: async () => (await import('#web/editors/shared/photos/border-tool')).BorderTool,
  },
  rotate: { command: 'rotate-picture' },
  zoom: {
    text: 'topmenu.photo_menu_zoom_tooltip',
    icon: 'zoom-in',
    panel: async () => (await import('#web/editors/shared/photos/zoom-tool')).ZoomTool,
  },
  fit: {
    text: 'topmenu.photo_menu_fill_fit_tooltip',
    icon: 'maximize',
    commands: ['fit-photo', 'fill-page'],
  },
  opacity: {
    text: 'topmenu.photo_menu_opaity_tooltip',
    icon: 'droplet-half-2',
    panel: async () => (await import('../../photos/opacity-tool')).OpacityTool,
  },
  edit: { command: 'edit-photo' },
  mirror: {
    text: 'topmenu.photo_flip_tooltip',
    icon: 'flip-horizontal',
    commands: ['mirror-horizontal', 'mirror-vertical'],
  },
  align: {
    text: 'topmenu.photo_menu_position_tooltip',
    icon: 'layout-align-center',
    commands: ['align-left', 'align-ha', 'align-right', 'align-top', 'align-va', 'align-bottom', 'space-x', 'space-y'],
  },
};
