import type { PersonViewProps } from '../person/person-view-props';
import { PeoplePersonalView } from '../personal/personal-view';

/** Who somebody is, was and will be. */
export const Overview = ({ person, rights }: PersonViewProps) => (
  <PeoplePersonalView person={person} isAdminMode canChange={rights.people.isEnabled} />
);
