import { inject, linkedSignal, type WritableSignal } from '@angular/core';
import { UserSessionService } from './user-session-service';

/** A signal for what the program keeps in mind of a customer's. It begins anew for the next one at this window. */
export function keptForCustomer<T>(first: T): WritableSignal<T> {
  return linkedSignal({ source: inject(UserSessionService).turn, computation: () => first });
}
