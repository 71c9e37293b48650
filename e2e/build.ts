import { build } from '../tools/build';

/** Before the first journey: all of them use one build of the page. */
export const setup = (): Promise<void> => build();
