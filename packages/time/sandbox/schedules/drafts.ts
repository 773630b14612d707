import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { pick, sortBy } from 'es-toolkit';
import { dayIn } from '../wall-clock';
import type { NewShift, PlannedShift } from './planned-shift';
import type { Roster } from './roster';

/** Shifts that only planners see: new ones, and unpublished changes of published shifts. */
export class Drafts {
  private readonly byId = new Map<number, PlannedShift>();
  /** By employee. */
  private readonly own = new Map<string, Set<PlannedShift>>();
  /** By the id of the published shift that the draft changes. */
  private readonly changes = new Map<number, PlannedShift>();

  constructor(private readonly roster: Roster) {}

  /**
   * Returns the shifts as they will be after publishing. A draft replaces the shift that it
   * changes.
   */
  shiftsBetween = (person: Person, from: Day, to: Day): PlannedShift[] => {
    const published = this.roster.shiftsBetween(person, from, to);
    const drafts = [...(this.own.get(person.weid) ?? [])];
    if (this.changes.size === 0 && drafts.length === 0) return published;
    const unchanged = published.filter(({ id }) => !this.changes.has(id));
    const draftsInRange = drafts.filter(({ start }) => from <= dayIn(start) && dayIn(start) <= to);
    return sortBy([...unchanged, ...draftsInRange], ['start', 'id', 'draftId']);
  };
  /** Returns `undefined` if the shift was changed or published since it was loaded. */
  find(id: number, draftId: number): PlannedShift | undefined {
    if (draftId > 0) {
      const draft = this.byId.get(draftId);
      return draft?.id === id ? draft : undefined;
    }
    return this.changes.has(id) ? undefined : this.roster.find(id);
  }

  /** `before` is the shift or draft that is changed. */
  save(shift: NewShift, before?: PlannedShift): PlannedShift {
    if (before?.draftId) this.drop(before);
    const draftId = before?.draftId ?? this.roster.newId();
    const draft = {
      ...shift,
      id: before?.id ?? 0,
      draftId,
      isNotified: false,
      wasEverNotified: false,
      plannedAt: this.roster.now,
    };
    this.byId.set(draftId, draft);
    if (draft.id) this.changes.set(draft.id, draft);
    this.own.set(draft.weid, (this.own.get(draft.weid) ?? new Set()).add(draft));
    this.roster.planByHand(draft);
    return draft;
  }
  /** Deletes a draft, together with the published shift that it changes. */
  remove(shift: PlannedShift): void {
    if (shift.draftId) this.drop(shift);
    const published = shift.id ? this.roster.find(shift.id) : undefined;
    if (published) this.roster.remove(published);
  }
  /** Deletes the draft of a published shift, because that shift was changed directly. */
  dropFor({ id }: PlannedShift): void {
    const draft = this.changes.get(id);
    if (draft) this.drop(draft);
  }

  /**
   * Returns drafts that begin on these days. Includes drafts whose published version begins on
   * these days.
   */
  draftsOf(people: readonly Person[], from: Day, to: Day): PlannedShift[] {
    const weids = new Set(people.map(({ weid }) => weid));
    const isInRange = ({ weid, start }: PlannedShift) =>
      weids.has(weid) && from <= dayIn(start) && dayIn(start) <= to;
    return [...this.byId.values()].filter((draft) => {
      const published = draft.id ? this.roster.find(draft.id) : undefined;
      return isInRange(draft) || (published && isInRange(published));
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
