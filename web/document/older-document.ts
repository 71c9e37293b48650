/** Whether an older program stored a document: reading puts right what that left out, or had printed by mistake. */
export const isOlderDocument = (xml: string): boolean => /<template(?![^>]*\sform=)/.test(xml);
