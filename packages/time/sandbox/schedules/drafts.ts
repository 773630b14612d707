import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { pick, sortBy } from 'es-toolkit';
import { dayIn } from '../wall-clock';
import type { NewShift, PlannedShift } from './planned-shift';
import type { Roster } from './roster';

/** Shifts that only planners see: new ones, and unpublished changes of published shifts. */
export class Drafts {
  private readonly draftsById = new Map<number, PlannedShift>();
  /** By employee. */
  private readonly draftsByWeid = new Map<string, Set<PlannedShift>>();
  /** By the id of the published shift that the draft changes. */
  private readonly draftsByPublishedId = new Map<number, PlannedShift>();

  constructor(private readonly roster: Roster) {}

  /**
   * Returns the shifts as they will be after publishing. A draft replaces the shift that it
   * changes.
   */
  shiftsBetween = (person: Person, from: Day, to: Day): PlannedShift[] => {
    const published = this.roster.shiftsBetween(person, from, to);
    const drafts = [...(this.draftsByWeid.get(person.weid) ?? [])];
    if (this.draftsByPublishedId.size === 0 && drafts.length === 0) return published;
    const unchangedShifts = published.filter(({ id }) => !this.draftsByPublishedId.has(id));
    const draftsInRange = drafts.filter(({ start }) => from <= dayIn(start) && dayIn(start) <= to);
    return sortBy([...unchangedShifts, ...draftsInRange], ['start', 'id', 'draftId']);
  };
  /** Returns `undefined` if the shift was changed or published since it was loaded. */
  find(id: number, draftId: number): PlannedShift | undefined {
    if (draftId > 0) {
      const draft = this.draftsById.get(draftId);
      return draft?.id === id ? draft : undefined;
    }
    return this.draftsByPublishedId.has(id) ? undefined : this.roster.find(id);
  }

  /** `before` is the shift or draft that is changed. */
  save(shift: NewShift, changedShift?: PlannedShift): PlannedShift {
    if (changedShift?.draftId) this.drop(changedShift);
    const draftId = changedShift?.draftId ?? this.roster.newId();
    const draft = {
      ...shift,
      id: changedShift?.id ?? 0,
      draftId,
      isNotified: false,
      wasEverNotified: false,
      plannedAt: this.roster.now,
    };
    this.draftsById.set(draftId, draft);
    if (draft.id) this.draftsByPublishedId.set(draft.id, draft);
    this.draftsByWeid.set(draft.weid, (this.draftsByWeid.get(draft.weid) ?? new Set()).add(draft));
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
    const draft = this.draftsByPublishedId.get(id);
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
    return [...this.draftsById.values()].filter((draft) => {
      const published = draft.id ? this.roster.find(draft.id) : undefined;
      return isInRange(draft) || (published && isInRange(published));
    });
  }
  publish(draft: PlannedShift): void {
    const shift = pick(draft, ['weid', 'start', 'end', 'workDetails', 'segments', 'note']);
    const published = draft.id ? this.roster.find(draft.id) : undefined;
    this.drop(draft);
    if (published) this.roster.change(published, shift);
    else this.roster.add(shift);
  }

  private drop(draft: PlannedShift): void {
    this.draftsById.delete(draft.draftId!);
    this.draftsByPublishedId.delete(draft.id);
    this.draftsByWeid.get(draft.weid)?.delete(draft);
  }
}
