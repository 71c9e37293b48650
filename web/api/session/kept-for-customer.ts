import { inject, linkedSignal, type WritableSignal } from '@angular/core';
import { UserSessionService } from './user-session-service';

/** A signal for data of the current customer. It is reset when another customer uses this window. */
export function keptForCustomer<T>(first: T): WritableSignal<T> {
  return linkedSignal({ source: inject(UserSessionService).turn, computation: () => first });
}
