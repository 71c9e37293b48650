/*
 * Checks the rules for addresses, their conversion between stored and edited form, the postal
 * lines and the order of countries. Most tests are tables whose rows change one detail of a
 * shared, complete address. They call the functions directly, without rendering a component.
 */
import { expect, it } from 'vitest';
import { type Country, ownFirst } from '#web/api/country';
import type { Address, AddressDetail } from '#web/api/records/account';
import { addressOf, isSameAddress, newAddress, withCountry, withOwnDialCode, withPhone } from './address-records';
import { addressProblems, isZipAhead, tidyField } from './address-rules';
import { postalLines } from './postal-lines';

const germany: Country = { code: 'DE', name: 'Deutschland', dialCode: '+49', postal: [5, 5], hasLetters: false };
/**
 * Two zeros in postal mean that the country has no postal codes, so an empty one is accepted.
 */
const emirates: Country = { code: 'AE', name: 'Emirate', dialCode: '+971', postal: [0, 0], hasLetters: false };
const britain: Country = { code: 'GB', name: 'United Kingdom', dialCode: '+44', postal: [5, 8], hasLetters: true };
/**
 * Complete for Germany, so a problem in a test comes from the row's own change. The phone number
 * is empty, and newAddress sets its dialling code to "+49".
 */
const clara: AddressDetail = {
  ...newAddress(germany, 'clara@example.com'),
  firstName: 'Clara',
  lastName: 'Lindner',
  street: 'Lindenstraße',
  houseNumber: '14',
  zip: '50674',
  city: 'Köln',
};

// The last column lists all fields with a problem, so a row also fails if another field complains.
// "Lindenstr. 1 4" is caught because it ends with "14" once spaces are removed. The flat in
// Britain has 30 characters, which is too long for a house number, but fits the 35 of a street.
it.each<[string, Partial<AddressDetail>, Country | undefined, string]>([
  ['complete', {}, germany, ''],
  ['a country without postal codes', { zip: '' }, emirates, ''],
  ['a short postal code', { zip: '5067' }, germany, 'zip'],
  ['the house number in the street', { street: 'Lindenstr. 1 4' }, germany, 'street'],
  ['a number in the name of the street', { street: 'Straße des 17. Juni', houseNumber: '1' }, germany, ''],
  ['a company of one letter', { company: 'X' }, germany, 'company'],
  ['a name too long for the label', { lastName: 'x'.repeat(18) }, germany, 'lastName'],
  ['letters in a phone number', { phoneNo: 'abc' }, germany, 'phoneNo'],
  ['a phone number', { phoneNo: '(0221) 555-01' }, germany, ''],
  ['two "@"', { email: 'a@@b.de' }, germany, 'email'],
  ['a country without delivery', {}, undefined, 'selectedCountryCode'],
  ['a British house without a number', { street: 'Rose Cottage', houseNumber: '', zip: 'SW1A 1AA' }, britain, ''],
  ['a flat in Britain', { houseNumber: 'Apartment 21, The Quarterhouse', zip: 'SW1A 1AA' }, britain, ''],
  ['a German house without a number', { houseNumber: '' }, germany, 'houseNumber'],
  ['only a space', { city: ' ' }, germany, 'city'],
])('checks an address: %s', (_, more, country, fields) =>
  expect(Object.keys(addressProblems({ ...clara, ...more }, country)).join(' ')).toBe(fields),
);

// "50674" is valid in Germany, so it belongs to the former country and isn't ahead.
it.each([
  ['50674', false],
  ['SW1A 1AA', true],
  ['', false],
])('knows whether the postal code "%s" was typed before its country: %s', (zip, isAhead) =>
  expect(isZipAhead(zip, germany, britain)).toBe(isAhead),
);

// "Frankreich" is a name, as orders store it. postalLines only finds its code while
// AppGlobals.lang is German. Rows without a fourth value use the house number 14.
it.each([
  ['DE', 'Lindenstraße 14', '50674 Köln'],
  ['Frankreich', '14 bis Lindenstraße', '50674 Köln', '14 bis'],
  ['GB', '14 Lindenstraße', 'Köln 50674'],
  ['UK', '14 Lindenstraße', 'Köln 50674'],
])('writes the address lines for %s: "%s", "%s"', (country, street, town, houseNumber = '14') =>
  expect(postalLines({ ...clara, houseNumber, country })).toEqual([street, town]),
);

it('writes a flat before its street, and keeps it when the country changes', () => {
  const flat = { ...clara, street: '12 Hulme Street', houseNumber: 'Apartment 21', selectedCountryCode: 'GB' };
  expect(postalLines({ ...flat, country: 'GB' })[0]).toBe('Apartment 21, 12 Hulme Street');
  // Germany has a separate house number, so the flat moves into the street and its field is
  // emptied. Otherwise "Apartment 21" would be taken for a house number.
  expect(withCountry(flat, germany)).toMatchObject({ street: 'Apartment 21, 12 Hulme Street', houseNumber: '' });
  expect(withCountry(clara, britain)).toMatchObject({ street: '14 Lindenstraße', houseNumber: '' });
});

// Digits are removed from names of people, but a company may contain them.
it.each([
  ['firstName', ' Anna  Maria 2 ', 'Anna Maria'],
  ['company', ' Foto  24 ', 'Foto 24'],
] as const)('tidies %s', (field, typed, tidy) => expect(tidyField(field, typed)).toBe(tidy));

// "Paris 8e" shows why everything after the number is cut: removing digits alone would leave
// "Paris e". In "50674 Köln" no word comes before the number, so only the digits go. Phone has to
// be present, because addressOf searches it for a dash.
it.each([
  ['AT', 'Wien  7', 'Wien'],
  ['IE', 'Dublin 1', 'Dublin 1'],
  ['FR', 'Paris 8e', 'Paris'],
  ['DE', ' 50674 Köln', 'Köln'],
])('tidies a city in %s', (Country, City, city) =>
  expect(addressOf({ City, Country, Phone: '' } as Address).city).toBe(city),
);

// Only the first dash separates the dialling code, so "0221-555" keeps its own. Without a dash, a
// leading "+" means that there is just a code.
it.each([
  ['+49-0221-555', '+49', '0221-555'],
  ['+49', '+49', ''],
  ['0221 555', '', '0221 555'],
  ['', '', ''],
])('splits the phone number "%s"', (Phone, phoneExtension, phoneNo) =>
  expect(addressOf({ City: 'Wien 7', Phone } as Address)).toMatchObject({ phoneExtension, phoneNo, city: 'Wien' }),
);

// "(0)" is dropped before the code is read. "+353" is taken as three digits because 35 isn't a
// code of its own, while "0041" ends after 41. "0221 555" has no international prefix, so it keeps
// the "+49" that withPhone has already put in front.
it.each([
  ['+49 (0)221 555', '+49-221 555'],
  ['0041791234567', '+41-791234567'],
  ['+353 1 555', '+353-1 555'],
  ['0221 555', '+49-0221 555'],
])('stores the phone number %s as %s', (phoneNo, phone) =>
  expect(withOwnDialCode(withPhone({ ...clara, phoneNo })).phone).toBe(phone),
);

it('drops a postal code when the country changes, and uses one known there', () => {
  expect(withCountry(clara, germany).zip).toBe('50674');
  expect(withCountry(clara, britain, 'EC1A 1BB').zip).toBe('EC1A 1BB');
  // "05" starts with a zero and takes the new country's code. "221 5" in the next line was entered
  // without its zero, so it only makes sense with its old "+49".
  expect(withCountry({ ...clara, phoneNo: '05' }, emirates)).toMatchObject({ zip: '', phone: '+971-05' });
  expect(withCountry({ ...clara, phoneNo: '221 5' }, emirates).phone).toBe('+49-221 5');
  expect(withCountry(clara, britain)).toMatchObject({ street: '14 Lindenstraße', houseNumber: '' });
});

// hasLetters comes from britain in every row; without it, nothing would be put in capitals. "D6W
// XY00" already has its space, so the pattern doesn't match and the code stays as typed.
it.each([
  ['GB', 'sw1a1aa', 'SW1A 1AA'],
  ['NL', '1016gv', '1016 GV'],
  ['IE', 'd02x285', 'D02 X285'],
  ['IE', 'D6W XY00', 'D6W XY00'],
])('writes a postal code of %s as its post does: %s', (code, typed, tidy) =>
  expect(tidyField('zip', typed, { ...britain, code })).toBe(tidy),
);

// Germany is passed last, to show that it is moved. "Österreich" has to come before "Zypern",
// which a plain comparison of character codes would get wrong.
it('lists the own country first, and the others by name', () => {
  const names = ['Zypern', 'Österreich', 'Italien', 'Belgien'].map((name) => ({ ...emirates, name, code: name }));
  const listed = ownFirst([...names, germany]).map(({ name }) => name);
  expect(listed).toEqual(['Deutschland', 'Belgien', 'Italien', 'Österreich', 'Zypern']);
});

// The id and the country's name are ignored, but the country's code is still compared. So is
// phoneNo, from which the ignored phone is built.
it.each<[string, Partial<AddressDetail>, boolean]>([
  ['their id in the address book', { ID: '7', selectedCountry: 'Germany' }, true],
  ['a company', { company: 'Lindner GmbH' }, false],
  ['a phone', { phoneNo: '221 555' }, false],
])('compares two addresses that differ in %s', (_, change, isSame) =>
  expect(isSameAddress(clara, { ...clara, ...change })).toBe(isSame),
);
