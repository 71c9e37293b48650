import { afterNextRender, ChangeDetectionStrategy, Component, ElementRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PhotoAction } from './photo-actions';
import { PhotoTasks } from './photo-tasks';

export interface MenuPlace {
  readonly left: number;
  readonly top: number;
}

/** The menu of the photo under the pointer. */
@Component({
  selector: 'app-photo-menu',
  imports: [LibIconComponent, TranslatePipe],
  template: `
    @for (action of actions(); track action.id) {
      <button type="button" role="menuitem" class="dropdown-item" (click)="run(action)">
        <lib-icon [name]="action.icon" />{{ action.text | translate }}
      </button>
      @if (action.id === 'album' && tasks.lastAlbum(); as album) {
        <button type="button" role="menuitem" class="dropdown-item" (click)="addAgain()">
          <lib-icon [name]="action.icon" />{{
            'web.myphotos_contextual_toalbumagain' | translate: { d: album.albumName }
          }}
        </button>
      }
    }
  `,
  styles: ':host { position: fixed; z-index: 1050 }',
  host: {
    class: 'dropdown-menu show',
    role: 'menu',
    '[style.left.px]': 'place().left',
    '[style.top.px]': 'place().top',
    '(document:pointerdown)': 'pressed($event)',
    '(document:keydown.escape)': 'closed.emit()',
    '(keydown.arrowDown)': 'step($event, 1)',
    '(keydown.arrowUp)': 'step($event, -1)',
    '(window:resize)': 'closed.emit()',
    '(window:wheel)': 'closed.emit()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoMenu {
  protected readonly tasks = inject(PhotoTasks);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly photos = input.required<readonly PhotoRecord[]>();
  readonly actions = input.required<readonly PhotoAction[]>();
  readonly place = input.required<MenuPlace>();
  readonly closed = output();

  constructor() {
    afterNextRender(() => {
      // It stays inside the window.
      const { right, bottom, left, top } = this.host.getBoundingClientRect();
      this.host.style.translate = `${Math.min(0, innerWidth - right - 8 + Math.min(0, left))}px ${Math.min(0, innerHeight - bottom - 8 + Math.min(0, top))}px`;
      this.host.querySelector('button')?.focus();
    });
  }

  protected pressed({ target }: Event): void {
    if (!this.host.contains(target as Node)) this.closed.emit();
  }

  protected step(event: Event, by: 1 | -1): void {
    event.preventDefault();
    const entries = [...this.host.querySelectorAll('button')];
    entries.at((entries.indexOf(document.activeElement as HTMLButtonElement) + by) % entries.length)?.focus();
  }

  protected addAgain(): void {
    this.closed.emit();
    void this.tasks.addAgain(this.photos());
  }

  protected run(action: PhotoAction): void {
    this.closed.emit();
    void action.run(this.tasks, this.photos());
  }
}
