import { today } from '@vandrel/core/day';
import { textMatcher } from '@vandrel/core/search-text';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { partition } from 'es-toolkit';
import { actionOf } from '../data/asked-action';
import { dayIn } from '../data/days';
import type { SharedIndividual } from '../data/records';
import { readersOf } from '../data/sharing-service';
import { nameOfReader, ReachedPeople } from './reached-people';
import { ReminderController } from './reminder-controller';

/**
 * True if the due day has passed in the user's own time zone. In UTC, the day would already end on
 * an American afternoon.
 */
export const isOverdue = ({ ackDueDate }: SharedIndividual) =>
  (dayIn(ackDueDate) ?? '9999') < today();

export const activityMessageArea = 'docmanagement-document-activity-drawer-error';

/**
 * Loads whom a document reaches and how far they are, and sends reminders to those who still have
 * to act.
 */
export class Activity {
  readonly reachedPeople = new ReachedPeople(readersOf);
  readonly reminder = new ReminderController(
    this.reachedPeople,
    () => this.peopleToAct,
    activityMessageArea,
  );
  search = '';

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    return this.reachedPeople.connect(place);
  }

  get requiredAction() {
    const { document } = this.reachedPeople.drawer.context ?? {};
    return document ? actionOf(document) : 'NONE';
  }
  /** True if readers who are done have a copy of their own. */
  get hasCopies(): boolean {
    return this.requiredAction !== 'NONE' && this.requiredAction !== 'UPLOAD_REQUEST';
  }

  /** People who still have to act. People who have nothing left to do are in the other part. */
  get peopleToAct(): readonly SharedIndividual[] {
    return this.parts.waiting;
  }
  get peopleDone(): readonly SharedIndividual[] {
    return this.parts.done;
  }
  get overdueCount(): number {
    return this.peopleToAct.filter((person) => isOverdue(person)).length;
  }

  matches(person: SharedIndividual): boolean {
    const isFound = textMatcher(this.search);
    return isFound(`${nameOfReader(person)} ${person.employeeId ?? ''}`);
  }
  searchFor(text: string): void {
    this.search = text;
  }

  private get parts() {
    const people = [...(this.reachedPeople.people.value ?? [])].sort((one, other) =>
      nameOfReader(one).localeCompare(nameOfReader(other)),
    );
    const mustAct = ({ ackDate }: SharedIndividual) => this.requiredAction !== 'NONE' && !ackDate;
    const [waiting, done] = partition(people, mustAct);
    return { waiting, done };
  }
}
