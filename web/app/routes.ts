import { Route, Routes } from '@angular/router';
import { CategoryhomeComponent } from '#web/shop/content/page-host';
import { resolvePage } from './page-resolver';

/** The shop's pages. Each shows its content page, or at least that page's header and footer. */
const shopPages: Routes = [
  {
    path: '**',
    component: CategoryhomeComponent,
    // The home page is another one after signing in, under the same address.
    runGuardsAndResolvers: 'always',
  },
];

export const routes: Routes = shopPages.map((route): Route => ({ ...route, resolve: { pageData: resolvePage } }));
