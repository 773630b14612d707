import type { PickedPerson } from '@vandrel/framework/kit/person-picker';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { nameOf } from '../../schedule/person-line';

/** Converts an employee for the people picker. `textBesideName` follows their number. */
export function pickedOf(person: ScheduleEmployee, textBesideName?: string): PickedPerson {
  const number = person.EmpIdentifier && `ID ${person.EmpIdentifier}`;
  return {
    id: `${person.UserID}`,
    name: nameOf(person),
    detail: [number, textBesideName].filter(Boolean).join(' · '),
  };
}
