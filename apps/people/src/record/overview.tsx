import type { OpenPerson } from '../person/open-person';
import { PeoplePersonalView } from '../personal/personal-view';

/** Who somebody is, was and will be. */
export const Overview = ({ person, rights }: OpenPerson) => (
  <PeoplePersonalView person={person} isAdminMode mayChange={rights.people.isEnabled} />
);
