import type { Command } from '../commands/command';
import { isContentLocked } from '../objects/rights';
import { canEdit } from '../photo-editor/edited-picture';
import { openPhotoEditor } from '../photo-editor/open';
import {
  applyMirrorEffect,
  rotateImage,
  selectedPhoto,
  selectedPicture,
  setFillFitImage,
  setFitToPageImage,
  setImageAsBackground,
} from './photo-tools';
import type { ProjectSession } from '../project-session';

const hasPicture = (session: ProjectSession) => !!selectedPicture(session);
const hasPhoto = (session: ProjectSession) => !!selectedPhoto(session);

/** What can be done to a picture in its box. */
export const photoCommands: readonly Command[] = [
  {
    id: 'edit-photo',
    text: 'topmenu.photo_menu_effect_tooltip',
    icon: 'adjustments',
    applies: (session) => {
      const picture = selectedPicture(session);
      return !!picture && canEdit(picture) && !isContentLocked(picture);
    },
    run: (session) => openPhotoEditor(session, selectedPicture(session)!),
  },
  {
    id: 'rotate-picture',
    text: 'topmenu.photo_menu_rotate_tooltip',
    icon: 'rotate',
    applies: hasPicture,
    run: rotateImage,
  },
  {
    id: 'fit-photo',
    text: 'topmenu.photo_menu_fill_fit_text',
    icon: 'aspect-ratio',
    applies: hasPhoto,
    run: setFillFitImage,
  },
  {
    id: 'fill-page',
    text: 'topmenu.photo_menu_fit_to_page_text',
    icon: 'maximize',
    applies: hasPhoto,
    run: setFitToPageImage,
  },
  {
    id: 'mirror-horizontal',
    text: 'topmenu.flip_photo_horizontal',
    icon: 'flip-vertical',
    applies: hasPicture,
    run: (session) => applyMirrorEffect(session, 'flipX'),
  },
  {
    id: 'mirror-vertical',
    text: 'topmenu.flip_photo_vertical',
    icon: 'flip-horizontal',
    applies: hasPicture,
    run: (session) => applyMirrorEffect(session, 'flipY'),
  },
  {
    id: 'photo-as-background',
    text: 'right_click_menu.set_image_as_background_right_click',
    icon: 'background',
    applies: (session) => {
      const photo = selectedPhoto(session);
      return !!photo && !isContentLocked(photo) && !/\.png$/i.test(photo.currentImageName!);
    },
    run: setImageAsBackground,
  },
];
