/*
 * These tests lay out text records in a real browser and check the lines, sizes and SVG that come
 * out. They start from one shared record, which they spread and override and never change in
 * place. That matters because textLayout and textSize cache by record object, so a spread copy is
 * measured anew. Two tests go through the editor instead, and the last one compares PageText with
 * the plain Textbox of the canvas library.
 */
import { Textbox } from 'fabric';
import { expect, test } from 'vitest';
import { withObjects } from '#web/document/changes';
import { POINT, type Text, type TextStyles } from '#web/document/project';
import { testContext, testProject } from '#web/document/testing';
import { Editor } from '../editor';
import { proPolicy } from '../policy';
import { PageText } from './page-text';
import { textLayout, textSize } from './text-layout';

/**
 * The width becomes 130 when textOptions divides it by POINT. makeText reads the height only for a
 * text with a boxFill, so the 1 here doesn't limit the lines.
 */
const text = {
  elementType: 'text',
  name: 'text',
  width: 130 * POINT,
  height: 1,
  angle: 30,
  text: 'A long summer\nby the sea',
  fontFamily: 'monospace',
  fontSize: 20,
  fill: '#102030',
  backgroundColor: '#eeeeee',
} as Text;

test('stores a text with its wrapped lines, their offsets and an unrotated picture', () => {
  const { lines, lineMap, svg } = textLayout(text, 'canvas');
  expect(lines).toEqual(['A long', 'summer', 'by the sea']);
  // The first paragraph wraps after "A long", so its second line starts at offset 7: six
  // characters and the space at the wrap. The third line begins paragraph 1.
  expect(lineMap).toEqual({ 0: { line: 0, offset: 0 }, 1: { line: 0, offset: 7 }, 2: { line: 1, offset: 0 } });
  const picture = new DOMParser().parseFromString(svg, 'image/svg+xml');
  expect(picture.querySelector('parsererror')).toBeNull();
  expect([...picture.querySelectorAll('tspan')].map((line) => line.textContent)).toEqual(lines);
  // The pattern is anchored at both ends, so a rotation or mirroring after the translation would
  // fail the test, although the record has an angle of 30.
  const middle = /^translate\((\S+) (\S+)\)$/.exec(picture.querySelector('g')!.getAttribute('transform')!)!;
  expect(Number(middle[1])).toBeCloseTo(65, 2);
  expect(Number(middle[2])).toBeCloseTo(textSize(text).height / POINT / 2, 2);
  // The ee of the colour is 14 × 16 + 14 = 238 in decimal.
  expect(picture.querySelector('rect')!.getAttribute('fill')).toContain('238');
});

test('prints the colour behind some words where it is shown', () => {
  const styles = { 0: { 0: { textBackgroundColor: '#ff0000' } } };
  const { svg } = textLayout({ ...text, backgroundColor: '', styles }, 'canvas');
  const picture = new DOMParser().parseFromString(svg, 'image/svg+xml');
  const [ground, word] = [...picture.querySelectorAll('rect')];
  expect(ground!.getAttribute('fill')).toBe('none');
  // Only the inserted ground grows by RAISED. The word's own rectangle still starts at the top
  // edge, half the text's height above the middle.
  expect(Number(word!.getAttribute('y'))).toBeCloseTo(-textSize(text).height / POINT / 2);
});

test('draws the words of an older project that contain control characters', () => {
  expect(textLayout({ ...text, text: 'sea\u0002side' }, 'canvas').svg).toContain('seaside');
});

test('draws a font without a bold face in the requested weight', () => {
  expect(textLayout({ ...text, fontWeight: 'bold' }, 'canvas').svg).toContain('font-weight="bold"');
  // Here the bold is part of the name of the face, whereas monospace keeps its name and needs the
  // weight.
  expect(textLayout({ ...text, fontFamily: 'Lora', fontWeight: 'bold' }, 'canvas').svg).toContain('"Lora-Bold"');
});

test('measures a text by its lines and its longest word', () => {
  const narrow = textSize({ ...text, width: 1, text: 'Midsummernight' });
  expect(narrow.width).toBeGreaterThan(5);
  // The unbroken word fills one line and the shared text fills three.
  expect(textSize({ ...text }).height / narrow.height).toBeGreaterThan(2.9);
});

test('measures the texts of a new project before the customer changes anything', () => {
  const context = testContext('PHOTOBOOK');
  const editor = new Editor(context, proPolicy);
  const begun = testProject(context.product, [{ ...text, elementId: 'words', top: 3, angle: 0 }]);
  editor.begin(begun);
  const [words] = editor.page()!.objects;
  expect(words).toMatchObject({ top: 3, height: textSize({ ...text }).height });
  // Replacing the stored height of 1 by the measured one must count neither as an unsaved change
  // nor as a step to undo.
  expect([editor.unsaved(), editor.history.canUndo()]).toEqual([false, false]);
});

test('keeps what can be printed of words from any tool, and tells the customer once', () => {
  let told = 0;
  const context = testContext('PHOTOBOOK');
  const editor = new Editor(context, proPolicy, () => told++);
  editor.begin(testProject(context.product, [{ ...text, elementId: 'words' }]));
  const change = (changes: object) =>
    editor.change('text', (project) => withObjects(project, ['words'], (each) => ({ ...each, ...changes })));
  // The vertical tab becomes a line break, and u with its combining accent becomes one letter. The
  // control character and the sun disappear, but the space between them stays.
  change({ text: 'Summer\u000Bfu\u0308r\u0002 \u{1F31E}' });
  // The words are already reduced by now, so a change of colour must not raise the count again.
  change({ fill: '#ff0000' });
  expect([editor.page()!.objects[0], told]).toMatchObject([{ text: 'Summer\nfür ', fill: '#ff0000' }, 1]);
});

test.each(['left', 'center', 'justify'] as const)(
  'lays out texts exactly like the canvas library, despite its shortcuts: %s',
  (textAlign) => {
    for (const words of ['AVA Today\n\n  To  you \nÄé 👩‍👩‍👧 ü ffi', ' ', 'x '.repeat(300)])
      for (const styles of [{}, { 0: { 1: { fill: 'red', fontSize: 40 } } }] as TextStyles[]) {
        // Empty styles switch on the shared letter measurements of PageText, and one styled letter
        // switches them off, so both paths are compared.
        const options = { width: 120, fontSize: 20, fontFamily: 'serif', textAlign, styles };
        const [ours, theirs] = [new PageText(words, options), new Textbox(words, options)];
        const nameless = (each: Textbox) => each.toSVG().replace(/SVGID_\d+/g, '');
        expect(nameless(ours)).toBe(nameless(theirs));
        // A plain line is written in one piece, so the SVG alone wouldn't reveal a wrong position
        // of a single letter.
        expect(ours.__charBounds).toEqual(theirs.__charBounds);
      }
  },
);
