import { Route, Routes } from '@angular/router';
import { resolvePage } from './page-resolver';

/** The shop's pages. Each shows its content page, or at least that page's header and footer. */
const shopPages: Routes = [
  {
    path: '**',
    loadComponent: () => import('#web/shop/content/page-host').then((file) => file.CategoryhomeComponent),
    // The home page is another one after signing in, under the same address.
    runGuardsAndResolvers: 'always',
  },
];

export const routes: Routes = shopPages.map((route): Route => ({ ...route, resolve: { pageData: resolvePage } }));
