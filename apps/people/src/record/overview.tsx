import type { PersonViewProps } from '../person/person-view-props';
import { PeoplePersonalView } from '../personal/personal-view';

/** The view with a person's data, including former and planned values. */
export const Overview = ({ person, rights }: PersonViewProps) => (
  <PeoplePersonalView person={person} isAdminMode canChange={rights.people.isEnabled} />
);
