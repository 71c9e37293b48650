import { Route, Routes } from '@angular/router';
import { CategoryhomeComponent } from '#web/shop/content/page-host';
import { offersEditor } from './editor-guard';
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

/** Screens that take the whole window, without the shop's header and footer. */
const editors: Routes = [
  {
    path: 'pro/:productCode/:projectId',
    canActivate: [offersEditor('pro')],
    loadComponent: async () => (await import('#web/editors/pro/pro-editor')).ProEditorComponent,
  },
].map((route): Route => ({ ...route, data: { takesWindow: true } }));

export const routes: Routes = [
  ...editors,
  ...shopPages.map((route): Route => ({ ...route, resolve: { pageData: resolvePage } })),
];
