import { expect, it } from 'vitest';
import { type ToolFacts, toolsFor } from './tool-rules';

const photoTools = 'border rotate zoom fit opacity edit mirror align lock delete';

it.each<[string, Partial<ToolFacts>, string]>([
  ['a photo has all photo tools', { kind: 'image' }, photoTools],
  ['an empty holder can be placed and removed', { kind: 'placeholder' }, 'align lock delete'],
  [
    'a fixed photo keeps its look',
    { kind: 'image', isContentLocked: true },
    'border rotate zoom fit align lock delete',
  ],
  ['overlays are zoomed where the product has their depth', { kind: 'overlay' }, 'rotate opacity edit mirror delete'],
  ['a fixed overlay is not zoomed', { kind: 'overlay', hasOverlayDepth: true, isContentLocked: true }, 'rotate delete'],
  [
    'the text on a spine stays',
    { kind: 'text', isSpineText: true },
    'font fontSize textColour capitals bold italic textAlign',
  ],
  [
    'prints are one photo each',
    { kind: 'image', editorType: 'RETRO' },
    photoTools.replace('align lock delete', 'lock'),
  ],
  ['several are locked and deleted, also on prints', { kind: 'group', editorType: 'RETRO' }, 'lock delete'],
  [
    'a masked photo of a ready-made card is not mirrored',
    { kind: 'image', editorType: 'INPAGE', isDesigned: true, hasMask: true },
    photoTools.replace('mirror ', ''),
  ],
  [
    'what the product forbids is not offered',
    { kind: 'clipart', isAllowed: (setting) => setting !== 'CA_alpha' },
    'mirror align lock delete',
  ],
])('%s', (_, facts, tools) => {
  const all: ToolFacts = { kind: 'image', editorType: 'BOOK', isAllowed: () => true, ...facts };
  expect(toolsFor(all).join(' ')).toBe(tools);
});
