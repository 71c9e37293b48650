type Plain = Readonly<Record<string, unknown>>;

export const isRecord = (value: unknown): value is Plain =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Unwraps a record. Some pages have it in a list, below "attributes", or as an entry with "fields". */
export function recordOf(value: unknown): Plain | undefined {
  const record = [value].flat().find(isRecord);
  if (isRecord(record?.['attributes'])) return record['attributes'];
  if (!isRecord(record?.['fields'])) return record;
  const { sys, fields } = record;
  return { ...fields, id: isRecord(sys) ? sys['id'] : undefined };
}

/**
 * Converts a page of the older format, which consists of entries, to the current one. Entries without fields are links
 * to deleted entries.
 */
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
