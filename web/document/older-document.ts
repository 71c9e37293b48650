/** Whether an older program stored the document, so that reading has to correct its omissions and mistakes. */
export const isOlderDocument = (xml: string): boolean => /<template(?![^>]*\sform=)/.test(xml);
