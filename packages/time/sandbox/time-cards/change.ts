import { addDays, type Day, daysBetween, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { groupBy, isEqual, omit } from 'es-toolkit';
import type {
  AppliedModifier,
  PunchAuditData,
  WorkPunchChange,
} from '../../src/admin-time-card/admin-time-card';
import { punchSources, punchTypes, statusCodes } from '../../src/codes/codes';
import type { Envelope, TimeUser, WallClock } from '../../src/records/records';
import type { Punch } from '../book';
import { decline, type RequestContext, refuse, successEnvelope } from '../handlers';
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
import { apply, isValidModifierList } from './modifiers';
import { mustBeOpen } from './open-days';
import {
  absence,
  type CardEntry,
  entriesOf,
  type WorkedDay,
  workedDaysOf,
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
export interface Meant {
  day: WorkedDay;
  entries: readonly CardEntry[];
}
type Audit = Omit<PunchAuditData, 'SupervisorApproved' | 'EmployeeApproved'>;
interface Told {
  /** Compared to notice changes. */
  content: string;
  /** Only called for punches that have changed. */
  audit(): Audit;
  approvals: Omit<PunchAuditData, keyof Audit>;
  note: string;
}
interface Judged {
  /** The ids of the entry's punches or of its time off. */
  ids: readonly number[];
  isApproved: boolean;
  isApprovedByPerson: boolean;
}

/** A change of one person's time card. Either all of it is saved, or nothing. */
export class CardChange {
  readonly draft: CardDraft;
  private readonly locks: TimeUser;
  private readonly days = new Set<Day>();
  private readonly work: (() => void)[] = [];
  private readonly judged: Judged[] = [];

  constructor(
    private readonly who: RequestContext,
    private readonly person: Person,
  ) {
    const { book } = who;
    this.draft = new CardDraft(person, book);
    this.locks = timeUserOf(person, book);
  }

  /** Finds entries in the current time card, not in the version that the user has loaded. */
  find(isMeant: (entry: CardEntry) => boolean): Meant {
    const { person } = this;
    const { book } = this.who;
    for (const day of workedDaysOf(
      person,
      book,
      addDays(book.today, -historyReachDays),
      addDays(book.today, historyReachDays),
    )) {
      const entries = entriesOf(day, person, book).filter(isMeant);
      if (entries.length > 0) return { day, entries };
    }
    return refuse(statusCodes.INVALID_REQUEST);
  }

  /** Saves the punches of one entry. Existing punches are found by their ids. */
  putPunches(changes: readonly WorkPunchChange[]): void {
    const known = changes.find(({ TimeSlicePreId }) => TimeSlicePreId > 0)?.TimeSlicePreId;
    const before = known ? this.find(({ id }) => id === known) : undefined;
    const stretch = before?.entries[0]?.worked?.stretch;
    if (before && !stretch) this.remove(before);
    const former = [stretch?.start, stretch?.end].flatMap((punch) => punch ?? []);
    const punches = changes.map((change) =>
      this.punchFrom(
        change,
        former.find(({ id }) => id === change.TimeSlicePreId),
        former[0],
      ),
    );
    this.draft.put(punches, stretch && before.day.day);
    this.judged.push({
      ids: punches.map(({ id }) => id),
      isApproved: changes.every((one) => one.SupervisorApprovedIn),
      isApprovedByPerson: changes.every((one) => one.EmployeeApprovedIn),
    });
  }

  putDayOff(typed: EnteredDayOff, isApprovedByPerson: boolean): void {
    this.keepWork(typed.day);
    this.work.push(() => {
      const id = enterDayOff(this.person, this.who.book, typed);
      this.judged.push({ ids: [id], isApproved: true, isApprovedByPerson });
    });
  }

  remove({ day, entries }: Meant): void {
    for (const { id, worked, missed } of entries) {
      if (worked) this.draft.takeOut(worked.stretch, day.day);
      else if (missed) this.draft.clear(day.day);
      else this.takeBack(id, day.day);
    }
  }

  applyRules({ day, entries }: Meant, modifiers: readonly AppliedModifier[]): void {
    const { who, person, locks } = this;
    const [entry] = entries;
    if (!entry?.worked || !isValidModifierList(modifiers)) refuse(statusCodes.INVALID_REQUEST);
    this.days.add(day.day);
    this.work.push(() => apply(who.book, entry.id, modifiers));
    // A change by a manager doesn't remove the employee's approval.
    const { isApproved } = managerApprovalOf(person, who.book, day, entry, locks);
    this.judged.push({
      ids: entry.punchIds,
      isApproved,
      isApprovedByPerson: ownApprovedEntryIds(person, who.book).has(entry.id),
    });
  }

  /** Moves entries to another day, at the same times of day. */
  move({ day, entries }: Meant, to: Day): void {
    const { draft, who } = this;
    const { roster, wallClock } = who.book;
    const later =
      (by: number) =>
      (punch: Punch): Punch => {
        const [date = '', time] = wallClock(punch.at).split('T');
        return {
          ...punch,
          at: roster.instant(`${addDays(date, by)}T${time}`) + (punch.at % minute),
        };
      };
    const worked = entries.flatMap((entry) => entry.worked ?? []);
    // If the whole day is moved, its meals and breaks move with it.
    if (worked.length > 0 && worked.length === day.worked.length)
      for (const { punches } of draft.clear(day.day))
        draft.add({ day: to, punches: punches.map(later(daysBetween(day.day, to))) });
    else
      for (const { stretch } of worked) {
        const punches = draft.takeOut(stretch, day.day);
        // The number of days is counted from the date of the entry itself. So an entry that began
        // after midnight starts on the new day, not on the day after.
        draft.put(punches.map(later(daysBetween(dayIn(wallClock(punches[0]!.at)), to))));
      }
    for (const { id, off, missed } of entries) {
      if (missed) draft.clear(day.day);
      else if (off) this.takeBack(id, day.day);
      else continue;
      const { start, seconds, type } = off ?? {
        start: missed!.start,
        seconds: workdaySeconds,
        type: absence.type,
      };
      const typed = enteredDaysOff(who.book).get(id) ?? { note: '', isOwn: false };
      this.putDayOff({ ...typed, type, seconds, day: to, start: timeOfDay(start) }, false);
    }
  }

  save(text = ''): Envelope {
    const { who, person, draft, days, work } = this;
    for (const day of draft.changedDays) days.add(day);
    mustBeOpen(who, person, days);
    if (!draft.isInOrder) decline(who, texts.order);

    const before = this.told(this.now());
    draft.save();
    for (const one of work) one();
    const now = this.now();
    this.judge(now);
    this.writeDown(before, this.told(now), text);
    return successEnvelope;
  }

  private punchFrom(
    change: WorkPunchChange,
    before: Punch | undefined,
    beside: Punch | undefined,
  ): Punch {
    const { who, person } = this;
    const { book } = who;
    const time: WallClock = change.TransactionLocalDateTime.slice(0, 16);
    if (Number.isNaN(Date.parse(`${time}Z`))) decline(who, texts.time);
    const place = placeChosen(change, before ?? beside ?? book.laborLevels.usualFor(person), who);
    mustBeBookableOn(place, dayIn(time), who);
    return {
      ...(before
        ? omit(before, ['managerNote'])
        : { id: book.newId(), source: punchSources.UNKNOWN }),
      ...place,
      // If the time wasn't changed, keep the exact instant. So its seconds stay, and also the right
      // one of two hours when the clocks go back.
      at:
        before && book.wallClock(before.at).startsWith(time)
          ? before.at
          : book.roster.instant(time),
      type: change.TransactionType,
      ...(change.MgrNote && { managerNote: change.MgrNote }),
    };
  }

  private takeBack(id: number, day: Day): void {
    const { book, language } = this.who;
    if (!enteredDaysOff(book).has(id))
      refuse(statusCodes.CANNOT_MODIFY_APROVED_TIMEOFF_REQUEST, texts.approved[language]);
    this.keepWork(day);
    this.work.push(() => removeEnteredDayOff(this.person, book, id));
  }

  /**
   * Stores the day's work as it is. A day off changes the simulated punches, so work would
   * otherwise appear or disappear.
   */
  private keepWork(day: Day): void {
    this.days.add(day);
    if (day < this.who.book.today || this.draft.shiftsOn(day).length > 0) this.draft.keep(day);
  }

  private judge(now: readonly Meant[]): void {
    const { who, person, judged } = this;
    const { book } = who;
    for (const entry of now.flatMap(({ entries }) => entries))
      for (const { ids, isApproved, isApprovedByPerson } of judged) {
        if (!entry.punchIds.some((id) => ids.includes(id))) continue;
        if (isApproved && roleOf(who) >= 0 && canBeApproved(entry))
          saveManagerApproval(person, book, entry, { ...approverOf(who), isApproved });
        if (isApprovedByPerson) ownApprovedEntryIds(person, book).add(entry.id);
        else ownApprovedEntryIds(person, book).delete(entry.id);
      }
  }

  private now(): Meant[] {
    const { who, person, days } = this;
    const { book } = who;
    // Weekly overtime is counted from the start of the week, so the days are processed by week.
    const weeks = groupBy([...days].sort(), (day) => weekStart(day, book.company.weekStartsOn));
    return Object.values(weeks)
      .flatMap((some) => workedDaysOf(person, book, some[0]!, some.at(-1)!))
      .flatMap((day) => (days.has(day.day) ? { day, entries: entriesOf(day, person, book) } : []));
  }

  /** Returns what the history records of each punch. */
  private told(now: readonly Meant[]): Map<number, Told> {
    const { who, person, locks } = this;
    const { book, language } = who;
    const found = new Map<number, Told>();
    for (const { day, entries } of now)
      for (const entry of entries) {
        const approvals = {
          SupervisorApproved: managerApprovalOf(person, book, day, entry, locks).isApproved,
          EmployeeApproved: ownApprovedEntryIds(person, book).has(entry.id),
        };
        const { start, end } = entry.worked?.stretch ?? {};
        for (const punch of [start, end])
          if (punch && !found.has(punch.id)) {
            const note = punch.managerNote ?? '';
            const content = [
              punch.at,
              punch.type,
              ...Object.values(workDetailsOf(punch)),
              note,
            ].join();
            found.set(punch.id, { content, audit: () => auditOf(punch, book), approvals, note });
          }
        const { off } = entry;
        if (off) {
          const about = {
            TransactionDateTime: off.start,
            TransactionType: punchTypes.START_NON_WORK,
            PayType: off.name[language],
          };
          const note = enteredDaysOff(book).get(off.id)?.note ?? '';
          const content = [off.start, off.type, note].join();
          found.set(off.id, {
            content,
            audit: () => ({ ...about, LaborLevelDetails: null }),
            approvals,
            note,
          });
        }
      }
    return found;
  }

  private writeDown(before: Map<number, Told>, after: Map<number, Told>, text: string): void {
    for (const id of new Set([...before.keys(), ...after.keys()])) {
      const was = before.get(id);
      const is = after.get(id);
      if (was?.content === is?.content) continue;
      const first = was?.audit();
      const last = is?.audit();
      if (isEqual([first, was?.note], [last, is?.note])) continue;
      const whole = (audit: Audit | undefined, told: Told | undefined) =>
        audit && told ? { ...audit, ...told.approvals } : null;
      recordEntryChange(
        this.who,
        this.person,
        id,
        whole(first, was),
        whole(last, is),
        text || is?.note || '',
      );
    }
  }
}
