/*
 * Finds backgrounds that have a picture but no colour, averages the pictures in parallel, and
 * copies the project with the results. The looks fill one shared map by file name, which the last
 * pass reads.
 */
import { sourceOf } from '#web/canvas/objects/picture-loading';
import { mapObjects } from '#web/document/changes';
import type { ProjectContext } from '#web/document/context';
import type { Background, PageObject, Project } from '#web/document/project';
import { averageColour } from '#web/photos/pictures/picture-colour';
import type { Pictures } from '#web/photos/pictures/pictures';
import { waitBriefly } from './wait-briefly';

const lacksColour = (object: PageObject): object is Background =>
  object.elementType === 'background' && !!object.currentImageName && !object.pictureColour;

/**
 * Adds the colours of background pictures, which new texts need to stand out. They are missing in documents of earlier
 * versions, and in a new project with a theme.
 */
export async function withBackgroundColours(
  project: Project,
  context: ProjectContext,
  pictures: Pictures,
): Promise<Project> {
  // The file name is the key, so a picture on several pages is examined once, and the last
  // background that uses it stands for the others.
  const unknown = new Map(
    project.pages.flatMap(({ objects }) => objects.filter(lacksColour).map((each) => [each.currentImageName, each])),
  );
  if (!unknown.size) return project;
  const colours = new Map<string | undefined, string>();
  const looks = [...unknown].map(async ([file, background]) => {
    const source = sourceOf(background, context);
    const colour = typeof source === 'object' && (await averageColour(pictures, source));
    if (colour) colours.set(file, colour);
  });
  await waitBriefly(Promise.all(looks));
  // Objects of other kinds, and backgrounds whose colour isn't in the map by now, are passed on as
  // they are.
  return mapObjects(project, (object) => {
    const pictureColour = lacksColour(object) && colours.get(object.currentImageName);
    return pictureColour ? { ...object, pictureColour } : object;
  });
}
