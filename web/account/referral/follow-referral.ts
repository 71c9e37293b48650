import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { ASK } from '#web/core/ask';
import { keepValue } from '#web/core/kept-values';

/** Remembers who recommended the shop until the visitor registers, and greets them on the home page. */
export const followReferral: CanActivateFn = ({ params }) => {
  keepValue('fromReferal', String(params['code']));
  const injector = inject(EnvironmentInjector);
  void runInInjectionContext(injector, () =>
    inject(ASK)({
      title: 'web.customer_referal_popup_title',
      text: 'web.customer_referal_popup_msg',
      buttons: [{ answer: 'ok', text: 'web.customer_referal_popup_cta' }],
    }),
  );
  return inject(Router).parseUrl('/');
};
