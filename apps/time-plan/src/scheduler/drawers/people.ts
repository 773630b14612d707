import type { PickedPerson } from '@vandrel/framework/kit/person-picker';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { nameOf } from '../../schedule/person-line';

/** Converts an employee for the people picker. `more` is additional text. */
export const pickedOf = (person: ScheduleEmployee, more?: string): PickedPerson => ({
  id: `${person.UserID}`,
  name: nameOf(person),
  detail: [person.EmpIdentifier && `ID ${person.EmpIdentifier}`, more].filter(Boolean).join(' · '),
});
