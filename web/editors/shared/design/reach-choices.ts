/*
 * Works out where a resource can be applied and shows the answers as buttons. reachesFor builds
 * one row for the open page and, if the project has several pages, a second row for many pages,
 * taking labels and icons from a fixed table. The component draws the rows it is given and reports
 * the reach of the clicked button; applying the resource is left to whoever listens.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ResourceKind } from '#web/document/designs/resources/read-resources';
import { sidesOf } from '#web/document/layout/sides';
import { pickedPages, type Reach } from '../pages/page-selection';
import { selectedPhotos } from '../photos/borders';
import type { ProjectSession } from '../project-session';

/** A choice of where to apply a change, and the parts of its icon that are black. */
interface Choice {
  readonly reach: Reach;
  readonly text: string;
  /**
   * Also serves as the CSS class of the icon, so each value needs a matching rule in the styles;
   * 'right' uses the plain look of the sheet.
   */
  readonly halves: 'left' | 'right' | 'both' | 'photo';
  /** Several pages instead of the open one. */
  readonly isMany?: true;
}

/**
 * The satisfies clause makes compilation fail when a reach has no entry here, so a new reach can't
 * be left without a label and icon.
 */
const choices = {
  single: { text: 'resources.border_single_object', halves: 'photo' },
  left: { text: 'resources.apply_background.active_left', halves: 'left' },
  right: { text: 'resources.apply_background.active_right', halves: 'right' },
  page: { text: 'resources.apply_background.active_spread', halves: 'both' },
  'all-left': { text: 'resources.apply_background.all_left', halves: 'left', isMany: true },
  'all-right': { text: 'resources.apply_background.all_right', halves: 'right', isMany: true },
  selected: { text: 'resources.apply_background.all_selected', halves: 'both', isMany: true },
  all: { text: 'resources.apply_background.all_pages', halves: 'both', isMany: true },
} as const satisfies Record<Reach, Omit<Choice, 'reach'>>;

/** The available choices: those for the open page, and those for several pages. */
export function reachesFor(session: ProjectSession, kind: ResourceKind): readonly (readonly Choice[])[] {
  const { editor, product } = session;
  const [project, page] = [editor.project(), editor.page()];
  // One spread anywhere is enough, so the choices for all left and all right pages also appear
  // while the cover is open.
  const isBook = project.pages.some((each) => each.kind === 'spread');
  const isLook = kind === 'mask' || kind === 'frame';
  // Stays empty unless the open page is a spread, which also selects the label for a single page
  // below.
  const sides = page?.kind === 'spread' ? sidesOf(project, page, product()) : [];
  // The whole page is available in every case and comes last. A spread with two sides and a
  // selected photo gives four choices for a frame, but three for a background, since only masks
  // and frames go onto photos.
  const here: Reach[] = [
    ...(isLook && selectedPhotos(session).length ? (['single'] as const) : []),
    ...(sides.length > 1 ? sides : []),
    'page',
  ];
  const many: Reach[] = [
    ...(isBook ? (['all-left', 'all-right'] as const) : []),
    ...(pickedPages(session).length ? (['selected'] as const) : []),
    'all',
  ];
  // The order of the spreads matters: the last one replaces the table's text, so that a page with
  // fewer than two sides isn't called a spread. Where the condition is false, spreading it adds
  // nothing.
  const named = (reach: Reach): Choice => ({
    reach,
    ...choices[reach],
    ...(reach === 'page' && sides.length < 2 && { text: 'resources.apply_background.active_page' }),
  });
  // With a single page, 'all' would mean the same as 'page', so the second row is dropped.
  return project.pages.length > 1 ? [here.map(named), many.map(named)] : [here.map(named)];
}

/** Buttons to choose the pages or photos to which a resource is applied. */
@Component({
  selector: 'app-reach-choices',
  imports: [TranslatePipe],
  template: `
    @for (row of rows(); track $index) {
      <div class="ways">
        @for (choice of row; track choice.reach) {
          <button type="button" class="choice" (click)="chosen.emit(choice.reach)">
            <span class="sheet" [class]="choice.halves" [class.many]="choice.isMany"></span>
            {{ choice.text | translate }}
          </button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 0.375rem;
    }
    .ways {
      display: grid;
      grid-auto-flow: column;
      grid-auto-columns: minmax(0, 1fr);
      gap: 0.375rem;
    }
    .choice {
      display: grid;
      align-content: start;
      justify-items: center;
      gap: 0.375rem;
      padding: 0.625rem 0.125rem 0.375rem;
      font-size: 0.75rem;
      line-height: 1.2;
      text-align: center;
      overflow-wrap: anywhere;
    }
    .sheet {
      --on: #1c1c1c;
      --off: #fff;

      width: 2.25rem;
      height: 1.25rem;
      border: 1.5px solid var(--on);
      border-radius: 2px;
      background: linear-gradient(90deg, var(--off) 50%, var(--on) 50%);
    }
    .left {
      background: linear-gradient(90deg, var(--on) 50%, var(--off) 50%);
    }
    .both {
      background: var(--on);
    }
    .photo {
      background: linear-gradient(var(--on), var(--on)) 50% 50% / 40% 50% no-repeat var(--off);
    }
    .many {
      box-shadow:
        3px -3px 0 -1.5px #fff,
        3px -3px 0 0 var(--on);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReachChoices {
  /**
   * Expected in the form that reachesFor returns: one inner list for each row of buttons.
   */
  readonly rows = input.required<readonly (readonly Choice[])[]>();
  readonly chosen = output<Reach>();
}
