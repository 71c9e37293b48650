/*
 * Sends older product links through Angular's router with `productLinks` and checks what reaches
 * `openEditor`, which is a mock, so no editor opens. A row without an album, paper or theme
 * expects just the product code.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { DOORS } from '#web/core/doors';
import { productLinks } from './routes';

const albumCode = '80b99ceb-9235-475d-a14a-543328fd5a14';

it.each([
  [`fotoabzuege/bestellen/PR/${albumCode}/SATIN`, { albumCode, paperCode: 'SATIN' }],
  ['photo-prints/order/PR/SATIN', { paperCode: 'SATIN' }],
  [`fotoabzuege/bestellen/PR/${albumCode}`, { albumCode }],
  [`app/product/PR/${albumCode}/design/SPRING`, { albumCode, themeId: 'SPRING' }],
  ['design-selector/PR/CARDS', {}],
])('opens the product that an older link names: %s', async (link, named) => {
  const openEditor = vi.fn();
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([...productLinks, { path: '', children: [] }]),
      { provide: DOORS, useValue: { openEditor } },
    ],
  });
  await TestBed.inject(Router).navigateByUrl(link);
  // Polls, so the test doesn't depend on the editor being asked for before the navigation
  // resolves.
  await vi.waitFor(() => expect(openEditor).toHaveBeenCalledWith({ productCode: 'PR', ...named }));
});
