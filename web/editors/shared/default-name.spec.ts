/*
 * Checks how a date used as a project name gives way to words found in the project. The first two
 * tests call descriptiveName with bare page objects, while the last runs suggestedTitle on a
 * stubbed session, where each source is tried only after the one before it came back empty.
 */
import { expect, it } from 'vitest';
import type { Page } from '#web/document/project';
import { newText } from '#web/document/templates';
import { testPhoto } from '#web/document/testing';
import { descriptiveName, suggestedTitle } from './default-name';
import { testSession } from './testing';

const book = (text: string) => {
  const title = { ...newText('Titel', { left: 12, top: 2, width: 5, height: 2 }), pt: 'Titel', text };
  return { pages: [{ kind: 'cover', width: 20, height: 10, objects: [title] } as unknown as Page] };
};

// A blank title is trimmed to nothing, so the fifth row keeps its date. "Für Oma" is no date and
// wins over the title.
it.each([
  ['31.12.26', 'Norwegen\n2026', 'Norwegen 2026'],
  ['31/12/26', 'Norway', 'Norway'],
  ['Photo book_31.12.2026', 'Norwegen', 'Norwegen'],
  ['26-12-31', 'Titel', 'Titel'],
  ['31.12.26', ' ', '31.12.26'],
  ['Für Oma', 'Norwegen', 'Für Oma'],
])('stores a project called %s with the title %j as %s', (name, title, expected) =>
  expect(descriptiveName(name, book(title), { name: 'Fotobuch', preview: 'PHOTOBOOK' })).toBe(expected),
);

// The first text still holds its sample words and must be skipped. With no objects left, the
// product's name replaces the date.
it('names a card after the text on its front, or after its product', () => {
  const words = { ...newText('Text', { left: 1, top: 2, width: 5, height: 2 }), text: 'Danke für alles' };
  const front = { kind: 'page', width: 10, height: 15, objects: [newText('Text', words), words] } as unknown as Page;
  const product = { name: 'Postkarte', preview: 'CARD-SINGLE' };
  expect(descriptiveName('31.12.26', { pages: [front] }, product)).toBe('Danke für alles');
  expect(descriptiveName('31.12.26', { pages: [{ ...front, objects: [] }] }, product)).toBe('Postkarte');
});

it.each([
  ['the one on the cover', 'Anna & Paul (Kopie)', 'Anna\nund Paul', 'Anna und Paul'],
  ['the name of the original', 'Anna & Paul (Kopie) (Kopie)', ' ', 'Anna & Paul'],
  ['the date of the photos instead of a date as name', '07.03.26 (Kopie)', ' ', '1. Juli 2026'],
])('suggests a title: %s', (_, name, title, expected) => {
  const session = testSession({
    editor: { project: () => ({ ...book(title), photos: [] }) },
    photos: { of: () => [testPhoto('PHOTO1'), testPhoto('PHOTO2')] },
    product: () => ({ name: 'Fotobuch' }),
    // The copy suffix is stripped repeatedly: "07.03.26 (Kopie)" becomes "07.03.26", which counts
    // as a date and therefore as no name.
    projectName: () => name,
    texts: { instant: (_key: string, { value1 }: { value1: string }) => `${value1} (Kopie)` },
    // An empty wish lets the search go on to the project's name.
    wish: () => ({}),
  });
  expect(suggestedTitle(session)).toBe(expected);
});
