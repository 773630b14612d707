import { MultiPartSave, type PartToSave } from '@vandrel/company/multi-part-save';
import type { Key } from './texts/en';

/** One of several things that a step stores, each by a call of its own. */
export type SetupPartToSave = PartToSave<Key>;

/** Those of a step. `read` asks for what the service has of them. */
export const setupMultiPartSave = (read: () => Promise<unknown>) => new MultiPartSave(read, 'setup.parts.missing' satisfies Key);
