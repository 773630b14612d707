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

/** Until the due day has ended where its reader is: in UTC it ends on an American afternoon. */
export const isOverdue = ({ ackDueDate }: SharedIndividual) => (dayIn(ackDueDate) ?? '9999') < today();

export const activityMessageArea = 'docmanagement-document-activity-drawer-error';

/** Whom a document reaches, how far they are with it, and reminders for those who aren't there yet. */
export class Activity {
  readonly reached = new ReachedPeople(readersOf);
  readonly reminding = new ReminderController(this.reached, () => this.waiting, activityMessageArea);
  search = '';

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    return this.reached.connect(place);
  }

  get requiredAction() {
    const { document } = this.reached.drawer.context ?? {};
    return document ? actionOf(document) : 'NONE';
  }
  /** Whoever has done what it asks for has a copy of their own. */
  get hasCopies(): boolean {
    return this.requiredAction !== 'NONE' && this.requiredAction !== 'UPLOAD_REQUEST';
  }

  /** Who has still to act, and who has nothing to do any more. */
  get waiting(): readonly SharedIndividual[] {
    return this.parts[0];
  }
  get done(): readonly SharedIndividual[] {
    return this.parts[1];
  }
  get overdueCount(): number {
    return this.waiting.filter((person) => isOverdue(person)).length;
  }

  matches(person: SharedIndividual): boolean {
    return textMatcher(this.search)(`${nameOfReader(person)} ${person.employeeId ?? ''}`);
  }
  searchFor(text: string): void {
    this.search = text;
  }

  private get parts(): [SharedIndividual[], SharedIndividual[]] {
    const people = [...(this.reached.people.value ?? [])].sort((one, other) => nameOfReader(one).localeCompare(nameOfReader(other)));
    return partition(people, ({ ackDate }) => this.requiredAction !== 'NONE' && !ackDate);
  }
}
