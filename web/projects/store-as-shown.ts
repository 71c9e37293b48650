import { type Injector, runInInjectionContext } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { latestProjects, themeOf } from '#web/api/stored-projects';
import { textWidth } from '#web/canvas/texts/text-width';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { loadEditorTexts } from '#web/core/language/texts';
import { MonthGrids } from '#web/document/calendar/month-grids';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { isPrinted } from '#web/document/texts/is-printed';
import { PhotoStore } from '#web/photos/photo-store';
import { Pictures } from '#web/photos/pictures/pictures';
import { askForProject, type AskedProject } from './ask-for-project';
import { inTheme } from './begin-with-theme';
import { openWhole } from './open-whole';
import { type OptionsInLine, withOptionsOf } from './options-in-cart';
import { saveProject } from './save-project';

/**
 * The result of `storeAsShown`. The shop refuses changes to ordered projects and to those of other people, and prints
 * what it has: an unchanged project (`kept`), one without months or for another product (`lacking`), or one with
 * placeholder texts (`worded`).
 */
export type AsShown = 'stored' | 'kept' | 'lacking' | 'worded' | 'unanswered';

/**
 * Saves a project as it is shown, because the shop prints what is stored. This converts it to its present product, adds
 * months that an older program has left out, and removes placeholder texts. The customer's own projects also take over
 * the materials of their `line`.
 */
export async function storeAsShown(injector: Injector, address: AskedProject, line?: OptionsInLine): Promise<AsShown> {
  const shop = injector.get(DataService);
  const { albumCode } = address;
  const [answers, projects] = await Promise.all([
    askForProject(shop, address, shop.showpreview({ albumCode })),
    latestProjects(shop),
    runInInjectionContext(injector, loadEditorTexts),
  ]);
  if (typeof answers === 'string') return answers === 'unanswered' ? answers : 'kept';
  const newText = String(injector.get(TranslateService).instant('editor.textfield_normal'));
  const months = new MonthGrids(shop, textWidth);
  const opened = await openWhole(shop, answers, { photos: new PhotoStore(), newText, months });
  if (!opened) return 'kept';
  // Nothing is designed yet that could differ.
  if (opened.isNew) return 'stored';
  const isLacking = opened.hasNewMonths || opened.isConverted;
  if (opened.lacksMonths) return opened.lacksMonths === 'unanswered' ? 'unanswered' : isLacking ? 'lacking' : 'kept';
  // If an order of prints were saved without the list of its formats, they would no longer belong together.
  if (productKind(opened.context.product.preview) === 'PRINT' && !opened.project.packageIds) return 'kept';
  const listed = projects.find((project) => project.albumCode === albumCode);
  const chosen = listed?.isOwner === 'No' ? undefined : line;
  const project = withOptionsOf(chosen, opened.project, opened.context.product);
  const pictures = new Pictures(EnvironmentConfig);
  const saved = await saveProject(shop, {
    project: inTheme(project, themeOf(listed?.themeInfo.themeCode)),
    context: opened.context,
    projectName: opened.name,
    editor: 'VIREO-PRO',
    appVersion: answers.record?.AppVersion,
    pictures,
    isUploading: false,
    stored: { xml: answers.xml },
  })
    .catch((error: unknown) => {
      console.error('The project could not be written.', error);
      return { kind: 'refused' } as const;
    })
    .finally(() => pictures.dispose());
  if (saved.kind === 'refused') return isLacking ? 'lacking' : hasHints(opened.project) ? 'worded' : 'kept';
  // If another window has saved the project in the meantime, it has saved what it showed.
  return saved.kind === 'unanswered' ? 'unanswered' : 'stored';
}

/** Whether the project has empty texts with a placeholder, which older programs printed. */
const hasHints = ({ pages }: Project): boolean =>
  pages.some(({ objects }) => objects.some((each) => each.elementType === 'text' && !isPrinted(each)));
