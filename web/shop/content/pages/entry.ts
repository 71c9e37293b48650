type Plain = Readonly<Record<string, unknown>>;

export const isRecord = (value: unknown): value is Plain =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A record by itself: some pages have it in a list of its own, below "attributes", or as an entry with "fields". */
export function recordOf(value: unknown): Plain | undefined {
  const record = [value].flat().find(isRecord);
  if (isRecord(record?.['attributes'])) return record['attributes'];
  if (!isRecord(record?.['fields'])) return record;
  const { sys, fields } = record;
  return { ...fields, id: isRecord(sys) ? sys['id'] : undefined };
}

/** A whole page of entries, in the members of the newer ones. Links to entries that are gone have no fields. */
export function pageOfEntry(page: Plain): Plain {
  const { seoMetadata, topSection, allInOnePageSections, pageFooter, ...rest } = page;
  if (!allInOnePageSections) return page;
  const entries = (list: unknown) =>
    (Array.isArray(list) ? list : []).filter((entry) => isRecord(entry) && isRecord(entry['fields']));
  const framed = (list: unknown) => {
    const frame = entries(list)
      .map(recordOf)
      .find((record) => record?.['selectDesign']);
    return frame && { ...frame, design_type: frame['selectDesign'], widget: entries(frame['widget']).map(recordOf) };
  };
  return {
    ...rest,
    seo_content: seoMetadata,
    header_content: framed(topSection),
    footer_content: framed(pageFooter),
    page_content: entries(allInOnePageSections).map(recordOf),
  };
}
