import { MultiPartSave, type PartToSave } from '@vandrel/company/multi-part-save';
import type { Key } from './texts/en';

/** One of several records that a step saves, each with its own request. */
export type SetupPartToSave = PartToSave<Key>;

/** Saves the parts of a step. `read` loads what the service has stored. */
export const setupMultiPartSave = (read: () => Promise<unknown>) =>
  new MultiPartSave(read, 'setup.parts.missing' satisfies Key);
