import { addDays, type Day, daysBetween, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, isEqual, omit } from 'es-toolkit';
import type {
  AppliedModifier,
  PunchAuditData,
  WorkPunchChange,
} from '../../src/admin-time-card/admin-time-card';
import { punchSources, punchTypes, serviceStatusCodes } from '../../src/codes/codes';
import type { Envelope, TimeUser, WallClock } from '../../src/records/records';
import type { Punch } from '../book';
import { type RequestContext, refuse, refuseBecause, successEnvelope } from '../handlers';
import { approverOf, roleOf } from '../people/administrators';
import { workDetailsOf } from '../people/labor-levels';
import { mustBeBookableOn, placeChosen } from '../punches/punching';
import { workdaySeconds } from '../schedules/usual';
import { timeUserOf } from '../settings';
import {
  type EnteredDayOff,
  enterDayOff,
  enteredDaysOff,
  removeEnteredDayOff,
} from '../time-off/entered-days-off';
import { dayIn, timeOfDay } from '../wall-clock';
import {
  canBeApproved,
  managerApprovalOf,
  ownApprovedEntryIds,
  saveManagerApproval,
} from './approvals';
import { CardDraft } from './draft';
import { auditOf, historyReachDays, recordEntryChange } from './history';
import { applyModifiers, isValidModifierList } from './modifiers';
import { mustBeEditable } from './open-days';
import {
  absence,
  type CardEntry,
  entriesOf,
  type WorkedDay,
  workedDaysBetween,
} from './worked-stretches';

const texts = {
  order: {
    en: 'These times don’t fit with the other punches. Check the times and days.',
    es: 'Estas horas no encajan con los otros registros. Revise las horas y los días.',
  },
  time: { en: 'Enter a day and a time.', es: 'Ingrese un día y una hora.' },
  approved: {
    en: 'This time off is approved. Change the request instead.',
    es: 'Este tiempo libre fue aprobado. Cambie su solicitud.',
  },
} as const;

const minute = 60_000;

/** Some entries of one day. */
export interface DayEntries {
  day: WorkedDay;
  entries: readonly CardEntry[];
}
type Audit = Omit<PunchAuditData, 'SupervisorApproved' | 'EmployeeApproved'>;
interface RecordedPunch {
  /** Compared to notice changes. */
  content: string;
  /** Only called for punches that have changed. */
  audit(): Audit;
  approvals: Omit<PunchAuditData, keyof Audit>;
  note: string;
}
interface ApprovalChange {
  /** The ids of the entry's punches or of its time off. */
  ids: readonly number[];
  isApproved: boolean;
  isApprovedByPerson: boolean;
}

/** A change of one person's time card. Either all of it is saved, or nothing. */
export class CardChange {
  readonly draft: CardDraft;
  private readonly timeUser: TimeUser;
  private readonly days = new Set<Day>();
  private readonly laterChanges: (() => void)[] = [];
  private readonly approvalChanges: ApprovalChange[] = [];

  constructor(
    private readonly context: RequestContext,
    private readonly person: Person,
  ) {
    const { book } = context;
    this.draft = new CardDraft(person, book);
    this.timeUser = timeUserOf(person, book);
  }

  /** Finds entries in the current time card, not in the version that the user has loaded. */
  findEntries(isMeant: (entry: CardEntry) => boolean): DayEntries {
    const { person } = this;
    const { book } = this.context;
    const from = addDays(book.today, -historyReachDays);
    const to = addDays(book.today, historyReachDays);
    for (const day of workedDaysBetween(person, book, from, to)) {
      const entries = entriesOf(day, person, book).filter(isMeant);
      if (entries.length > 0) return { day, entries };
    }
    return refuse(serviceStatusCodes.INVALID_REQUEST);
  }

  /** Saves the punches of one entry. Existing punches are found by their ids. */
  putPunches(changes: readonly WorkPunchChange[]): void {
    const knownId = changes.find(({ TimeSlicePreId }) => TimeSlicePreId > 0)?.TimeSlicePreId;
    const storedEntries = knownId ? this.findEntries(({ id }) => id === knownId) : undefined;
    const stretch = storedEntries?.entries[0]?.worked?.stretch;
    // A day off that is replaced by work.
    if (storedEntries && !stretch) this.remove(storedEntries);
    const formerPunches = [stretch?.start, stretch?.end].flatMap((punch) => punch ?? []);
    const punches = changes.map((change) => this.punchFrom(change, formerPunches));
    this.draft.put(punches, stretch && storedEntries.day.day);
    this.approvalChanges.push({
      ids: punches.map(({ id }) => id),
      isApproved: changes.every((one) => one.SupervisorApprovedIn),
      isApprovedByPerson: changes.every((one) => one.EmployeeApprovedIn),
    });
  }

  putDayOff(
    dayOff: EnteredDayOff,
    { isApprovedByPerson }: Pick<ApprovalChange, 'isApprovedByPerson'>,
  ): void {
    this.keepWorkOn(dayOff.day);
    this.laterChanges.push(() => {
      const id = enterDayOff(this.person, this.context.book, dayOff);
      this.approvalChanges.push({ ids: [id], isApproved: true, isApprovedByPerson });
    });
  }

  remove({ day, entries }: DayEntries): void {
    for (const { id, worked, missed } of entries) {
      if (worked) this.draft.takeOut(worked.stretch, day.day);
      else if (missed) this.draft.clear(day.day);
      else this.removeDayOff(id, day.day);
    }
  }

  applyModifiers({ day, entries }: DayEntries, modifiers: readonly AppliedModifier[]): void {
    const { context, person, timeUser } = this;
    const [entry] = entries;
    if (!entry?.worked || !isValidModifierList(modifiers))
      refuse(serviceStatusCodes.INVALID_REQUEST);
    this.days.add(day.day);
    this.laterChanges.push(() => applyModifiers(context.book, entry.id, modifiers));
    // A change by a manager doesn't remove the employee's approval.
    const { isApproved } = managerApprovalOf(person, context.book, day, entry, timeUser);
    this.approvalChanges.push({
      ids: entry.punchIds,
      isApproved,
      isApprovedByPerson: ownApprovedEntryIds(person, context.book).has(entry.id),
    });
  }

  /** Moves entries to another day, at the same times of day. */
  move({ day, entries }: DayEntries, to: Day): void {
    const { draft, context } = this;
    const { roster, wallClock } = context.book;
    const movePunches = (punches: readonly Punch[], days: number): Punch[] =>
      punches.map((punch) => {
        const [date = '', time] = wallClock(punch.at).split('T');
        const movedMinute = roster.instant(`${addDays(date, days)}T${time}`);
        return { ...punch, at: movedMinute + (punch.at % minute) };
      });
    const workEntries = entries.flatMap((entry) => entry.worked ?? []);
    const isWholeDay = workEntries.length > 0 && workEntries.length === day.worked.length;
    if (isWholeDay) {
      // The shifts are moved with their meals and breaks.
      const days = daysBetween(day.day, to);
      for (const { punches } of draft.clear(day.day))
        draft.add({ day: to, punches: movePunches(punches, days) });
    } else
      for (const { stretch } of workEntries) {
        const punches = draft.takeOut(stretch, day.day);
        // The number of days is counted from the date of the entry itself. So an entry that began
        // after midnight starts on the new day, not on the day after.
        const date = dayIn(wallClock(punches[0]!.at));
        draft.put(movePunches(punches, daysBetween(date, to)));
      }
    for (const { id, off, missed } of entries) {
      if (missed) draft.clear(day.day);
      else if (off) this.removeDayOff(id, day.day);
      else continue;
      const { start, seconds, type } = off ?? {
        start: missed!.start,
        seconds: workdaySeconds,
        type: absence.type,
      };
      const enteredDayOff = enteredDaysOff(context.book).get(id) ?? { note: '', isOwn: false };
      this.putDayOff(
        { ...enteredDayOff, type, seconds, day: to, start: timeOfDay(start) },
        { isApprovedByPerson: false },
      );
    }
  }

  save(note = ''): Envelope {
    const { context, person, draft, days, laterChanges } = this;
    for (const day of draft.changedDays) days.add(day);
    mustBeEditable(context, person, days);
    if (!draft.isInOrder) refuseBecause(context, texts.order);

    const punchesBefore = this.recordedPunchesIn(this.currentEntries());
    draft.save();
    for (const change of laterChanges) change();
    const entries = this.currentEntries();
    this.saveApprovals(entries);
    this.recordHistory(punchesBefore, this.recordedPunchesIn(entries), note);
    return successEnvelope;
  }

  private punchFrom(change: WorkPunchChange, formerPunches: readonly Punch[]): Punch {
    const { context, person } = this;
    const { book } = context;
    const storedPunch = formerPunches.find(({ id }) => id === change.TimeSlicePreId);
    const time: WallClock = change.TransactionLocalDateTime.slice(0, 16);
    if (Number.isNaN(Date.parse(`${time}Z`))) refuseBecause(context, texts.time);
    const usualWorkDetails =
      storedPunch ?? formerPunches[0] ?? book.laborLevels.defaultPlaceOf(person);
    const place = placeChosen(change, usualWorkDetails, context);
    mustBeBookableOn(place, dayIn(time), context);
    // If the time wasn't changed, keep the exact instant. So its seconds stay, and also the right
    // one of two hours when the clocks go back.
    const isSameTime = storedPunch && book.wallClock(storedPunch.at).startsWith(time);
    return {
      ...(storedPunch
        ? omit(storedPunch, ['managerNote'])
        : { id: book.newId(), source: punchSources.UNKNOWN }),
      ...place,
      at: isSameTime ? storedPunch.at : book.roster.instant(time),
      type: change.TransactionType,
      ...(change.MgrNote && { managerNote: change.MgrNote }),
    };
  }

  private removeDayOff(id: number, day: Day): void {
    const { book, language } = this.context;
    if (!enteredDaysOff(book).has(id))
      refuse(serviceStatusCodes.CANNOT_MODIFY_APROVED_TIMEOFF_REQUEST, texts.approved[language]);
    this.keepWorkOn(day);
    this.laterChanges.push(() => removeEnteredDayOff(this.person, book, id));
  }

  /**
   * Stores the day's work as it is. A day off changes the simulated punches, so work would
   * otherwise appear or disappear.
   */
  private keepWorkOn(day: Day): void {
    this.days.add(day);
    if (day < this.context.book.today || this.draft.shiftsOn(day).length > 0) this.draft.keep(day);
  }

  private saveApprovals(days: readonly DayEntries[]): void {
    const { context, person, approvalChanges } = this;
    const { book } = context;
    const ownApprovedIds = ownApprovedEntryIds(person, book);
    for (const entry of days.flatMap(({ entries }) => entries))
      for (const { ids, isApproved, isApprovedByPerson } of approvalChanges) {
        if (!entry.punchIds.some((id) => ids.includes(id))) continue;
        if (isApproved && roleOf(context) >= 0 && canBeApproved(entry))
          saveManagerApproval(person, book, entry, { ...approverOf(context), isApproved });
        if (isApprovedByPerson) ownApprovedIds.add(entry.id);
        else ownApprovedIds.delete(entry.id);
      }
  }

  /** Returns the entries of the changed days. */
  private currentEntries(): DayEntries[] {
    const { context, person, days } = this;
    const { book } = context;
    // Weekly overtime is counted from the start of the week, so the days are processed by week.
    const weeks = groupBy([...days].sort(), (day) => weekStart(day, book.company.weekStartsOn));
    return Object.values(weeks)
      .flatMap((daysOfWeek) => workedDaysBetween(person, book, daysOfWeek[0]!, daysOfWeek.at(-1)!))
      .filter(({ day }) => days.has(day))
      .map((day) => ({ day, entries: entriesOf(day, person, book) }));
  }

  /** Returns what the history records of each punch. */
  private recordedPunchesIn(days: readonly DayEntries[]): Map<number, RecordedPunch> {
    const { context, person, timeUser } = this;
    const { book, language } = context;
    const recordedPunches = new Map<number, RecordedPunch>();
    for (const { day, entries } of days)
      for (const entry of entries) {
        const approvals = {
          SupervisorApproved: managerApprovalOf(person, book, day, entry, timeUser).isApproved,
          EmployeeApproved: ownApprovedEntryIds(person, book).has(entry.id),
        };
        const { start, end } = entry.worked?.stretch ?? {};
        for (const punch of [start, end])
          if (punch && !recordedPunches.has(punch.id)) {
            const note = punch.managerNote ?? '';
            const place = Object.values(workDetailsOf(punch));
            const content = [punch.at, punch.type, ...place, note].join();
            recordedPunches.set(punch.id, {
              content,
              audit: () => auditOf(punch, book),
              approvals,
              note,
            });
          }
        const { off } = entry;
        if (off) {
          const audit = () => ({
            TransactionDateTime: off.start,
            TransactionType: punchTypes.START_NON_WORK,
            PayType: off.name[language],
            LaborLevelDetails: null,
          });
          const note = enteredDaysOff(book).get(off.id)?.note ?? '';
          const content = [off.start, off.type, note].join();
          recordedPunches.set(off.id, { content, audit, approvals, note });
        }
      }
    return recordedPunches;
  }

  private recordHistory(
    punchesBefore: Map<number, RecordedPunch>,
    punchesAfter: Map<number, RecordedPunch>,
    note: string,
  ): void {
    for (const entryId of new Set([...punchesBefore.keys(), ...punchesAfter.keys()])) {
      const oldPunch = punchesBefore.get(entryId);
      const currentPunch = punchesAfter.get(entryId);
      if (oldPunch?.content === currentPunch?.content) continue;
      const oldAudit = oldPunch?.audit();
      const currentAudit = currentPunch?.audit();
      if (isEqual([oldAudit, oldPunch?.note], [currentAudit, currentPunch?.note])) continue;
      recordEntryChange(this.context, this.person, {
        entryId,
        before: oldPunch && oldAudit ? { ...oldAudit, ...oldPunch.approvals } : null,
        after: currentPunch && currentAudit ? { ...currentAudit, ...currentPunch.approvals } : null,
        note: note || currentPunch?.note || '',
      });
    }
  }
}
