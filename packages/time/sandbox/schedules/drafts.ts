import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { pick, sortBy } from 'es-toolkit';
import { dayIn } from '../wall-clock';
import type { NewShift, PlannedShift } from './planned-shift';
import type { Roster } from './roster';

/** Shifts that only those who plan know of: new ones, and changes of shifts that have been published. */
export class Drafts {
  private readonly byId = new Map<number, PlannedShift>();
  /** By person. */
  private readonly own = new Map<string, Set<PlannedShift>>();
  /** By the published shift that they change. */
  private readonly changes = new Map<number, PlannedShift>();

  constructor(private readonly roster: Roster) {}

  /** The plan as it will be: a draft stands in the place of the shift that it changes. */
  between = (person: Person, from: Day, to: Day): PlannedShift[] => {
    const published = this.roster.between(person, from, to);
    const drafts = this.own.get(person.weid) ?? [];
    if (this.changes.size === 0 && !this.own.has(person.weid)) return published;
    const inRange = Array.from(drafts).filter(({ start }) => from <= dayIn(start) && dayIn(start) <= to);
    return sortBy([...published.filter(({ id }) => !this.changes.has(id)), ...inRange], ['start', 'id', 'draftId']);
  };
  /** None where somebody has changed or published it since. */
  find(id: number, draftId: number): PlannedShift | undefined {
    if (draftId > 0) {
      const draft = this.byId.get(draftId);
      return draft?.id === id ? draft : undefined;
    }
    return this.changes.has(id) ? undefined : this.roster.find(id);
  }

  /** `before`: what it changes. */
  save(shift: NewShift, before?: PlannedShift): PlannedShift {
    if (before?.draftId) this.drop(before);
    const draftId = before?.draftId ?? this.roster.newId();
    const draft = { ...shift, id: before?.id ?? 0, draftId, isTold: false, isKnown: false, since: this.roster.now };
    this.byId.set(draftId, draft);
    if (draft.id) this.changes.set(draft.id, draft);
    this.own.set(draft.weid, (this.own.get(draft.weid) ?? new Set()).add(draft));
    this.roster.planByHand(draft);
    return draft;
  }
  /** With the published shift that it changes. */
  remove(shift: PlannedShift): void {
    if (shift.draftId) this.drop(shift);
    const published = shift.id ? this.roster.find(shift.id) : undefined;
    if (published) this.roster.remove(published);
  }
  /** Of a published shift that changes without it. */
  dropFor({ id }: PlannedShift): void {
    const draft = this.changes.get(id);
    if (draft) this.drop(draft);
  }

  /** Those that begin on these days, also by the plan that is published. */
  draftsOf(people: readonly Person[], from: Day, to: Day): PlannedShift[] {
    const own = new Set(people.map(({ weid }) => weid));
    const isMeant = ({ weid, start }: PlannedShift) => own.has(weid) && from <= dayIn(start) && dayIn(start) <= to;
    return [...this.byId.values()].filter((draft) => {
      const published = draft.id ? this.roster.find(draft.id) : undefined;
      return isMeant(draft) || (published && isMeant(published));
    });
  }
  publish(draft: PlannedShift): void {
    const shift = pick(draft, ['weid', 'start', 'end', 'where', 'segments', 'note']);
    const published = draft.id ? this.roster.find(draft.id) : undefined;
    this.drop(draft);
    if (published) this.roster.change(published, shift);
    else this.roster.add(shift);
  }

  private drop(draft: PlannedShift): void {
    this.byId.delete(draft.draftId!);
    this.changes.delete(draft.id);
    this.own.get(draft.weid)?.delete(draft);
  }
}
