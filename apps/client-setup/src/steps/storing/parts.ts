import { type StoredPart, StoredParts } from '@vandrel/company/stored-parts';
import type { Key } from './texts/en';

/** One of several things that a step stores, each by a call of its own. */
export type Part = StoredPart<Key>;

/** Those of a step. `read` asks for what the service has of them. */
export const storedParts = (read: () => Promise<unknown>) => new StoredParts(read, 'setup.parts.missing' satisfies Key);
