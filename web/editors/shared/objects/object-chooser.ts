import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ProjectSession } from '../project-session';
import { layersOf, layerTitle } from './layers';

/**
 * Selects objects on the page without a mouse. The field is only visible while it has the focus, and the tools for the
 * object come next in the tab order.
 */
@Component({
  selector: 'app-object-chooser',
  imports: [TranslatePipe],
  template: `
    @if (objects().length) {
      <select
        #select
        class="form-select visually-hidden-focusable"
        [attr.aria-label]="'canvas.choose_object' | translate"
        (change)="choose(select.value)"
      >
        <option value="">{{ 'canvas.choose_object' | translate }}</option>
        @for (object of objects(); track object.id) {
          <option [value]="object.id" [selected]="object.id === chosen()">{{ object.title | translate }}</option>
        }
      </select>
    }
  `,
  styles: `
    select {
      position: absolute;
      /* Below the toolbar for the selected object. */
      top: 4.25rem;
      left: 50%;
      z-index: 2;
      width: 18rem;
      translate: -50%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObjectChooser {
  private readonly session = inject(ProjectSession);
  protected readonly chosen = computed(() => this.session.editor.selection()[0]);
  /** The objects of the page, from top to bottom. */
  protected readonly objects = computed(() => {
    const { editor, photos } = this.session;
    return layersOf(editor.page()?.objects ?? [])
      .filter((object) => editor.handling(object).select)
      .toSorted((a, b) => a.top - b.top || a.left - b.left)
      .map((object) => ({ id: object.elementId, title: layerTitle(object, photos) }));
  });

  private readonly select = viewChild<ElementRef<HTMLSelectElement>>('select');
  private wasTyping = false;

  constructor() {
    effect(() => {
      const isTyping = !!this.session.view.stage()?.typingPlace();
      if (this.wasTyping && !isTyping) setTimeout(() => this.keepFocusPlace());
      this.wasTyping = isTyping;
    });
  }

  /**
   * The field for typing on the page is gone. Makes the next Tab continue from here instead of from the first button of
   * the window.
   */
  private keepFocusPlace(): void {
    const select = this.select()?.nativeElement;
    if (!select || document.activeElement !== document.body) return;
    select.focus({ preventScroll: true });
    select.blur();
  }

  protected choose(id: string): void {
    this.session.editor.selection.set(id ? [id] : []);
  }
}
