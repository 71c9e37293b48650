import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import ts from 'typescript';
import { expect, it } from 'vitest';
import { filesOf } from './files';

/** Fields of the shop's records that the page doesn't use, on purpose. */
const ignored = [
  // Parts of a customer profile that this shop doesn't show.
  ...['CosUserId', 'Salutation', 'AboutMe', 'ProfileImage', 'Status', 'isConfirmed'],
  // Repeated elsewhere: in the price list, the menu, the photo's owner or the open page.
  ...['DisplayCoverName', 'allowChangeCase', 'promoId', 'dropDownItems', 'ProductSubCat'],
  ...['ProductCatSubLabelText', 'calculateFromDate', 'showDesignPopup', 'resourceName', 'resourceId', 'usedCounter'],
  ...['canDelete', 'imageCreatedDate', 'ExifData', 'ImageTag', 'ImageType', 'imagesSequence', 'albumcode'],
  ...['landscapePhotoCount', 'portraitPhotoCount', 'oem_code', 'default_language', 'meta_keywords', '__component'],
  // Used by other programs of the shop: its emails, phone apps and print partners.
  ...['emailText', 'mobile_model', 'finalUploadDate', 'isBigPreviewAllowed', 'showUserSettings'],
  // A rotated product keeps its layouts, because their positions are relative to the page.
  'addLayoutGroupCode',
];
/** Addresses in orders are read by the prefix of their fields. */
const composed = /^(Ship|Bill)[A-Z]/;

it("reads every field of the shop's records, except those listed as ignored", () => {
  const page = fileURLToPath(new URL('../web/', import.meta.url));
  const files = filesOf(page, /(?<!\.spec)\.(ts|html)$/);
  const holdsRecords = (file: string) => /api[\\/]records[\\/]|content[\\/]pages[\\/]page\.ts$/.test(file);
  const words = files
    .filter((file) => !holdsRecords(file))
    .flatMap((file) => readFileSync(file, 'utf8').match(/[\w$]+/g) ?? []);
  const records = files.filter(holdsRecords).map((file) => readFileSync(file, 'utf8'));
  // Form fields name the record fields in which they are stored.
  const stored = records.flatMap((source) => source.match(/(?<=: ')\w+(?=',\n)/g) ?? []);
  const known = new Set([...words, ...stored, ...ignored]);
  const unread = records.flatMap(fieldsOf);
  expect(unread.filter((name) => !known.has(name) && !composed.test(name))).toEqual([]);
});

function fieldsOf(source: string): string[] {
  const fields: string[] = [];
  const look = (node: ts.Node): void => {
    if ((ts.isPropertySignature(node) || ts.isPropertyAssignment(node)) && !ts.isComputedPropertyName(node.name))
      fields.push(node.name.text);
    ts.forEachChild(node, look);
  };
  look(ts.createSourceFile('', source, ts.ScriptTarget.ES2022));
  return fields;
}
