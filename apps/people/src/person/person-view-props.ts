import type { Rights } from '@vandrel/framework/rights';
import type { Person } from '@vandrel/people/person';
import type { RecordRight } from './rights';

/** Whose record it is, and what the user may see of it. Each of its views gets this. */
export interface PersonViewProps {
  person: Person;
  rights: Rights<RecordRight>;
}
