/*
 * Defines the commands for the selected picture as plain data: each has a check, `applies`, and an
 * action, `run`. Both look up the selection in the session when they are called, so the commands
 * hold no state and can be shared by sessions. An action relies on its check having passed just
 * before, which is why some of them use the selection without testing it again.
 */
import type { Pictured } from '#web/canvas/objects/picture-box';
import { zoomOf } from '#web/document/placement/placement';
import { isContentLocked } from '#web/document/project';
import type { Command } from '../commands/command';
import { hasFixedDesign, mayAdd, mayUse, type Tool } from '../objects/rights';
import { canEdit } from '../photo-editor/edited-picture';
import { openPhotoEditor } from '../photo-editor/open';
import type { ProjectSession } from '../project-session';
import {
  applyMirrorEffect,
  rotateImage,
  selectedPhoto,
  selectedPicture,
  setFillFitImage,
  setFitToPageImage,
  setImageAsBackground,
  zoomLimit,
  zoomPicture,
} from './photo-tools';

/** Whether a single picture is selected on which the customer may use the tool. */
const may =
  (tool: Tool) =>
  (session: ProjectSession): boolean => {
    const picture = selectedPicture(session);
    return !!picture && mayUse(session, picture, tool);
  };

/**
 * Added to the zoom factor, not multiplied with it: 1.2 becomes 1.3.
 */
const zoomStep = 0.1;

/** Command that zooms the picture in its holder by one step, within its limits. */
const zoom = (id: string, way: 1 | -1, text: string, icon: string): Command => {
  // Keeps the result between 1 and the picture's limit. From 1.05, a step down gives 0.95, which
  // is raised to 1. The limit is applied last, so it would win if it were below 1.
  const next = (session: ProjectSession, picture: Pictured) =>
    Math.min(Math.max(zoomOf(picture) + way * zoomStep, 1), zoomLimit(session, picture));
  return {
    id,
    text,
    icon,
    applies: (session) => {
      const picture = selectedPicture(session);
      // The command applies only if the step changes something. At zoom 1, the next smaller value
      // is 1 again, the difference is 0 and the command is off. The margin of 0.01 keeps tiny
      // rounding differences from counting as a step.
      return !!picture && mayUse(session, picture, 'zoom') && Math.abs(next(session, picture) - zoomOf(picture)) > 0.01;
    },
    // Calculates the step anew from the current zoom, so repeated runs add up.
    run: (session) => zoomPicture(session, next(session, selectedPicture(session)!), {}),
  };
};

/** Commands for a picture in its holder. */
export const photoCommands: readonly Command[] = [
  {
    id: 'edit-photo',
    text: 'topmenu.photo_menu_effect_tooltip',
    icon: 'adjustments',
    applies: (session) => {
      const picture = selectedPicture(session);
      return !!picture && canEdit(picture) && mayUse(session, picture, 'edit');
    },
    run: (session) => openPhotoEditor(session, selectedPicture(session)!),
  },
  zoom('photo-smaller', -1, 'lite.editor_editing_area.title_zoom_out', 'zoom-out'),
  zoom('photo-larger', 1, 'lite.editor_editing_area.title_zoom_in', 'zoom-in'),
  {
    id: 'rotate-picture',
    text: 'topmenu.photo_menu_rotate_tooltip',
    icon: 'rotate',
    applies: may('rotate'),
    run: rotateImage,
  },
  {
    id: 'fit-photo',
    text: 'topmenu.photo_menu_fill_fit_text',
    icon: 'aspect-ratio',
    applies: may('fit'),
    run: setFillFitImage,
  },
  {
    id: 'fill-page',
    text: 'topmenu.photo_menu_fit_to_page_text',
    icon: 'maximize',
    applies: may('fit'),
    run: setFitToPageImage,
  },
  {
    id: 'mirror-horizontal',
    text: 'topmenu.flip_photo_horizontal',
    icon: 'flip-horizontal',
    applies: may('mirror'),
    run: (session) => applyMirrorEffect(session, 'flipX'),
  },
  {
    id: 'mirror-vertical',
    text: 'topmenu.flip_photo_vertical',
    icon: 'flip-vertical',
    applies: may('mirror'),
    run: (session) => applyMirrorEffect(session, 'flipY'),
  },
  {
    id: 'photo-as-background',
    text: 'right_click_menu.set_image_as_background_right_click',
    icon: 'background',
    applies: (session) => {
      const photo = selectedPhoto(session);
      const mayLay = mayAdd(session, 'background') && !hasFixedDesign(session, session.editor.page());
      // Files ending in .png, in upper or lower case, can't become the background. The name is
      // tested last, when a photo is known to be selected.
      return mayLay && !!photo && !isContentLocked(photo) && !/\.png$/i.test(photo.currentImageName!);
    },
    run: setImageAsBackground,
  },
];
