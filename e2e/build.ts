import { build } from '../tools/build';

/** Builds the page once before all journeys, which share the build. */
export const setup = (): Promise<void> => build();
