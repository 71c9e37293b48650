import type { Program } from './harness';
import { signInAs } from './sign-in';

/** The demo customer's book about Norway, with 31 photos. */
export const norway = '80b99ceb-9235-475d-a14a-543328fd5a14';

/** Signs the customer in, and opens the book in the pro editor. */
export async function openNorway(program: Program): Promise<void> {
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go(`/pro/PB-A4L-HC/${norway}`);
  await page.locator('app-photos-panel').getByText('31 Fotos').waitFor();
}
