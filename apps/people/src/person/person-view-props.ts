import type { Rights } from '@vandrel/framework/rights';
import type { Person } from '@vandrel/people/person';
import type { RecordRight } from './rights';

export interface PersonViewProps {
  person: Person;
  rights: Rights<RecordRight>;
}
