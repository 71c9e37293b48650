import type { ProjectListEntry } from './records/projects';

/** Programs on phones and the one for prints keep projects that no editor here opens. */
export const isListed = ({ appVersion }: Pick<ProjectListEntry, 'appVersion'>): boolean =>
  /ONL|DEZUR|EDIT|VIREO/.test(appVersion);

export const isNoLongerMade = (productStatus: string): boolean =>
  ['No', 'Notavailable', 'discontinued'].includes(productStatus);
