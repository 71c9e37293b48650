import { Directive, inject } from '@angular/core';
import { order } from './ordering';
import { ProjectSession } from './project-session';

/** Puts the open project into the cart. Hidden if the project may not be ordered. */
@Directive({
  selector: 'button[appOrder]',
  host: {
    type: 'button',
    '[attr.aria-busy]': "session.busy() === 'ordering'",
    '[attr.aria-disabled]': 'session.mayNotOrder()',
    '[hidden]': '!session.saves.mayBeOrdered()',
    '(click)': 'order()',
  },
})
export class OrderButton {
  protected readonly session = inject(ProjectSession);
  protected readonly order = (): Promise<void> => order(this.session);
}
