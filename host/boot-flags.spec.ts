/*
 * Tests that a shop address with script tags stays a plain value in the page.
 */
import { expect, it } from 'vitest';
import { editionOf } from '#editions/editions';
import { bootFlags, bootScript, stampPage } from './boot-flags';

it('escapes flags so that none can end the boot script', () => {
  const flags = bootFlags(editionOf('NRA-BE'), 'http://x</script><script>alert(1)');
  // The one match is the end tag that `stampPage` itself adds.
  expect(stampPage('<html><head><title>$&</title></head></html>', bootScript(flags)).match(/<\/script>/g)).toHaveLength(
    1,
  );
  expect(flags).toMatchObject({ environmentType: 'nbe', defaultLang: 'nl' });
});
