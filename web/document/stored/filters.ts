/*
 * Converts filters between the project's records and the document's `filter` elements. Both
 * directions swap the names `Convolute` and `Bevel`, so a change to one needs the same change in
 * the other.
 */
import type { FilterRecord } from '../project';
import { escapeXml } from './xml';

/** Filters that are either on or off, or that have a matrix. All others have an amount. */
const matrixFilters = ['Sepia', 'Grayscale', 'Convolute'];

export function writeFilters(filters: readonly FilterRecord[] = []): string {
  const written = filters.map(writeFilter).join('');
  // Stays an empty string if no filter was written, which `writeBackground` relies on when it
  // chooses `optimize`.
  return written && `<filters>${written} </filters>`;
}

function writeFilter({ type, value }: FilterRecord): string {
  const name = type === 'Convolute' ? 'Bevel' : escapeXml(type);
  if (matrixFilters.includes(type))
    return value === undefined
      ? `<filter name="${name}"/>`
      : `<filter name="${name}" value="${escapeXml(String(value))}" matrixType="5x4"/>`;
  // An amount of 0 or none has no effect to store, so the filter is left out.
  return value ? `<filter name="${name}" value="${escapeXml(String(value))}"/>` : '';
}

export function readFilters(elements: readonly Element[]): readonly FilterRecord[] | undefined {
  const filters = elements.flatMap((element): FilterRecord[] => {
    const name = element.getAttribute('name');
    if (!name) return [];
    const type = (name === 'Bevel' ? 'Convolute' : name) as FilterRecord['type'];
    const value = element.getAttribute('value');
    if (!value) return [{ type }];
    // Matrix values stay text, while amounts become numbers: "0.50" is read as 0.5.
    return [{ type, value: matrixFilters.includes(type) ? value : Number.parseFloat(value) }];
  });
  return filters.length ? filters : undefined;
}
