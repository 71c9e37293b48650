/*
 * Answers questions about one project and writes nothing itself. The handlers pass the album code
 * to the access functions together with the right that is needed, so a refusal ends the request
 * before a field of the project is read. Except for the editor check, they then turn the stored
 * row into the answer.
 */
import type { Area } from '../area';
import { yes } from '../fields';
import { existingProject, mayUse, openProject, storedProject } from './access';

export const opening: Area = {
  /** Checks whether the customer may edit a project. An unused code is free for a new project. */
  'album/showeditor': {
    token: 'user',
    handle({ data, user }, shop) {
      openProject(shop, user, data.filled('albumCode'), 'allowEdit');
      return {};
    },
  },

  'album/showpreview': {
    token: 'user',
    // Only the right to see the project is demanded. The other rights are just reported, so a
    // friend who may only look gets an answer too.
    handle({ data, user }, shop) {
      const project = existingProject(shop, user, data.text('albumCode'), 'see');
      const may = (right: 'allowEdit' | 'allowOrder' | 'allowDuplicate') => yes(mayUse(shop, user, project, right));
      return {
        data: {
          allowEdit: may('allowEdit'),
          allowOrder: may('allowOrder'),
          allowDuplicate: may('allowDuplicate'),
          appVersion: project.appVersion,
          projectImages: project.photos,
        },
      };
    },
  },

  /** The document as it was saved; empty while there are no pages. */
  'album/projectxml': {
    token: 'user',
    handle: ({ data, user }, shop) => openProject(shop, user, data.text('albumCode'), 'see')?.document ?? '',
  },

  'account/projectdetail': {
    token: 'user',
    handle({ data, user }, shop) {
      // An unused code leads to an empty answer, not to a refusal.
      const project = openProject(shop, user, data.text('albumCode'), 'see');
      if (!project) return {};
      const others = JSON.parse(project.related) as { AlbumId?: string; productCode?: string }[];
      return {
        data: {
          albumCode: project.albumCode,
          ProductCode: project.productCode,
          ProductName: project.projectName,
          AppVersion: project.appVersion,
          Page: project.pageCount,
          PageCount: project.pageCount,
          projectImages: project.photos,
          relatedAlbumID: others.map(({ AlbumId = '', productCode = '' }) => {
            // A missing row and a row marked as deleted both give "Yes". Only a row whose
            // `deleted` is null gives "No".
            const other = storedProject(shop, AlbumId);
            return { AlbumId, isDeleted: other && !other.deleted ? 'No' : 'Yes', productCode };
          }),
          pages: [],
        },
      };
    },
  },
};
