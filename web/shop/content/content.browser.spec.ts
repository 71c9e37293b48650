/*
 * Checks in a real browser how content from the CMS is made fit for the page: first the cleaning
 * of HTML, then the rendering of blocks whose records are empty or malformed. The second test puts
 * an intact block behind all the broken ones and waits until it shows.
 */
import { provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it } from 'vitest';
import { DataService } from '#web/api/data-service';
import { DOORS } from '#web/core/doors';
import { firstBlocks, lateBlocks } from './block-registry';
import { SectionRenderer } from './pages/section-renderer';
import { safeHtml } from './values/safe-html';

// Classes and styles stay, whereas event handlers go, and scripts and forms go with their
// contents. The encoded tab in the fourth case matters because browsers ignore tabs in a link's
// scheme and would still run it.
it.each([
  ['<img src="x" onerror="alert(1)">', '<img src="x">'],
  ['<script>alert(1)</script><b class="a" style="color:red">b</b>', '<b class="a" style="color:red">b</b>'],
  ['<form action="//x"><input name="password"></form>', ''],
  ['<a href="java&#9;script:alert(1)" target="_top">a</a>', '<a>a</a>'],
  [
    '<a href="www.example.org">a</a>',
    '<a href="https://www.example.org" target="_blank" rel="noopener noreferrer">a</a>',
  ],
])('removes harmful parts of %s', (html, safe) => expect(safeHtml(html)).toBe(safe));

// The proxy answers any method of `DataService` with a failed reply, so blocks that ask for data
// need no server.
it('shows the rest of a page with broken blocks', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideZonelessChangeDetection(),
      provideRouter([]),
      provideTranslateService(),
      { provide: DOORS, useValue: {} },
      { provide: DataService, useValue: new Proxy({}, { get: () => async () => ({ success: false, message: '' }) }) },
      { provide: DOORS, useValue: {} },
    ],
  });
  const names = `boxes photos ctas header_text component_title_text background_color imageBoxes box_data photo video
    banner_assies fields heroImage heroSlider topSectionBg addHeroCtaButtons bannerLargeTopHeaderRichTxt blockBg
    blockImageOrVideo blockCtas txtTagline txtBlockLargeTopHeader paragraphsInTextBlock crossBarBehavior
    subHeroSectionHeader subHeroTxtSubHeader subHeroBodyCtas blockBodyTxtBgImage`;
  const filledWith = (value: unknown) => Object.fromEntries(names.split(/\s+/).map((name) => [name, value]));
  // Covers fields that are absent, null, text instead of an object, a list with unusable entries,
  // and an object with a null inside.
  const records = [
    {},
    filledWith(null),
    filledWith('text'),
    filledWith([null, {}, 'text']),
    filledWith({ photo: null }),
  ];
  // Pairs each block code with each record: ten codes would give fifty blocks.
  const broken = Object.keys({ ...firstBlocks, ...lateBlocks }).flatMap((code) =>
    records.map((component_any) => ({ design: code, component_any })),
  );
  // Keeps its text on the block itself and not in `component_any`, unlike the broken ones.
  const last = {
    design: 'Strip-Wide',
    header_text: [{ type: 'paragraph', children: [{ type: 'text', text: 'still here' }] }],
  };

  const page = TestBed.createComponent(SectionRenderer);
  page.componentRef.setInput('blocks', [...broken, { design: 'Unheard-Of' }, last]);
  const element = page.nativeElement as HTMLElement;
  // On a busy machine, loading the blocks may take longer than rendering them.
  await Promise.all(Object.values(lateBlocks).map((load) => load()));
  // Each broken block still has to leave its element, and the intact one adds one more. The
  // unknown design adds none, so fifty broken blocks would make 51 children.
  await expect.poll(() => element.children.length, { timeout: 50_000 }).toBe(broken.length + 1);
  expect(element.textContent).toContain('still here');
});
