import { daysBetween, daysFrom } from '@vandrel/core/day';
import { chunk } from 'es-toolkit';
import type { AdminTimeCardOperations } from '../../src/admin-time-card/admin-time-card';
import { statusCodes } from '../../src/codes/codes';
import { unlimitedBalance } from '../../src/time-off/time-off';
import { decline, type RequestContext, rangeAsked, refuse, type TimeHandlers } from '../handlers';
import { personFor } from '../people/administrators';
import { mustHave } from '../people/rights';
import { placeChosen } from '../punches/punching';
import { scheduleOf, workdaySeconds } from '../schedules/usual';
import { isTooMuch } from '../time-off/entered-days-off';
import { timeOffTypes } from '../time-off/ledger';
import { dayIn, minutesBetween, timeOfDay } from '../wall-clock';
import { cardHashOf, cardsOf, daysByApproval, figuresOf, ownApprovals } from './cards';
import { CardChange } from './change';
import { historyOf } from './history';
import { modifiers, withHiddenRates } from './modifiers';
import { dayRecord } from './records';
import { hasMissingPunch, workedDaysOf } from './worked-stretches';

const section = 'TIMECARD';
const texts = {
  type: { en: 'Choose a type of time off.', es: 'Elija un tipo de tiempo libre.' },
  hours: {
    en: 'Enter hours above 0 and up to 24.',
    es: 'Ingrese más de 0 y como máximo 24 horas.',
  },
  balance: { en: 'There isn’t that much time off left.', es: 'No queda tanto tiempo libre.' },
  far: {
    en: 'Choose a day that is at most 92 days away.',
    es: 'Elija un día que esté a 92 días como máximo.',
  },
} as const;
const hour = 3600;
const farthest = 92;

const flags = (judged: number, open: number) =>
  judged + open === 0
    ? null
    : { Approved: open === 0, PartApproved: judged > 0 && open > 0, NotApproved: judged === 0 };

const changeOf = (who: RequestContext, userId: number) =>
  new CardChange(who, personFor(who, userId));

export const adminTimeCardHandlers: TimeHandlers<AdminTimeCardOperations> = {
  'ADMIN.TIMECARD.GET_TIMECARD': ({ UserID, FromDate, ToDate }, who) => {
    mustHave(who, section, 'view');
    const { book } = who;
    const person = personFor(who, UserID);
    const [from, to] = rangeAsked(who, FromDate, ToDate);
    const card = cardsOf([person], from, to, book)[0]!;
    const { approved, open } = daysByApproval(card);
    const own = card.days.map((day) => ownApprovals({ ...card, days: [day] }));
    const days = new Map(workedDaysOf(person, book, from, to).map((day) => [day.day, day]));
    return {
      TimeCard: {
        ...book.nameOf(person),
        HashCode: cardHashOf(card),
        TimeCardLockedThru: card.locks.TimeCardLockedThru,
        TimeCardClosedThru: card.locks.TimeCardClosedThru,
        Days: daysFrom(from, to).map((day) => dayRecord(days.get(day)!, card, who)),
        TotalPaidHours: figuresOf(card).paid,
        GrandTotals: {
          EmployeeApprovals: flags(
            own.filter(({ missing }) => !missing).length,
            own.filter(({ missing }) => missing).length,
          ),
          ManagerApprovals: flags(approved.length, open.length),
          HasMissingPunch: card.days.some(hasMissingPunch),
        },
      },
    };
  },
  'ADMIN.TIMECARD.GET_ENTRY_OPTIONS': ({ UserID, Date: at }, who) => {
    const { book, language } = who;
    const person = personFor(who, UserID);
    return {
      NonWorkTypes: timeOffTypes.map((type) => {
        const left = book.timeOff.balance(person, type, dayIn(at), true);
        return {
          PayTypeId: type.id,
          PayTypeWithBalance:
            left === unlimitedBalance || type.isBalanceHidden
              ? type.name[language]
              : `${type.name[language]} (${(left / hour).toFixed(2)})`,
        };
      }),
      DefaultStart: `${dayIn(at)}T${scheduleOf(person, book.company)?.start ?? '09:00'}:00`,
      // Without the unpaid meal.
      DefaultShiftLengthSecs: workdaySeconds,
    };
  },

  'ADMIN.TIMECARD.SAVE_WORK_PUNCHES': ({ UserID, Kind, Punches }, who) => {
    mustHave(who, section, Kind === 'Add' ? 'add' : 'edit');
    const change = changeOf(who, UserID);
    if (Kind !== 'Add') change.putPunches(Punches);
    else for (const entry of chunk(Punches, 2)) change.putPunches(entry);
    return change.save();
  },
  'ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY': (
    { UserID, TimeSlicePreID: known, IsEmployeeApproved, Entry },
    who,
  ) => {
    mustHave(who, section, known ? 'edit' : 'add');
    const { book } = who;
    const person = personFor(who, UserID);
    const change = changeOf(who, UserID);
    const before = known ? change.find(({ punchIds }) => punchIds.includes(known)) : undefined;
    if (before) change.remove(before);
    const type = timeOffTypes.find(({ id }) => id === Entry.PayTypeId) ?? decline(who, texts.type);
    const start = Entry.ActualDateTimeIn;
    const seconds = minutesBetween(start, Entry.ActualDateTimeOut) * 60;
    if (!(seconds > 0 && seconds <= 24 * hour)) decline(who, texts.hours);
    const { off } = before?.entries[0] ?? {};
    const more = off?.type === type.id ? seconds - off.seconds : seconds;
    if (isTooMuch(type, more, person, book)) decline(who, texts.balance);
    const typed = {
      day: dayIn(start),
      start: timeOfDay(start),
      seconds,
      type: type.id,
      note: Entry.Note,
      isOwn: false,
    };
    const where = placeChosen(Entry, book.laborLevels.usualFor(person), who);
    change.putDayOff({ ...typed, where }, IsEmployeeApproved);
    return change.save();
  },
  'ADMIN.TIMECARD.DELETE_PUNCHES': ({ UserID, TimeSlicePreIDs: ids, MgrNote, Kind }, who) => {
    mustHave(who, section, 'delete');
    const change = changeOf(who, UserID);
    change.remove(change.find(({ id }) => (Kind === 'Day' ? ids.includes(id) : id === ids[0])));
    return change.save(MgrNote);
  },
  'ADMIN.TIMECARD.MOVE_ENTRIES': ({ UserID, TimeSlicePostIDs: ids, FromDate, ToDate }, who) => {
    mustHave(who, section, 'edit');
    const change = changeOf(who, UserID);
    const meant = change.find(({ id }) => ids.includes(id));
    const by = daysBetween(dayIn(FromDate), dayIn(ToDate));
    if (!(Math.abs(by) <= farthest)) decline(who, texts.far);
    if (by !== 0) change.move(meant, dayIn(ToDate));
    return change.save();
  },

  GETMODIFIERS: (_, who) => {
    mustHave(who, 'MODIFIERS', 'edit');
    return { ModifiersList: modifiers(who) };
  },
  'ADMIN.TIMECARD.SAVE_MODIFIERS': ({ UserID, TimeSlicePostID, Modifiers }, who) => {
    mustHave(who, 'MODIFIERS', 'edit');
    const change = changeOf(who, UserID);
    change.applyRules(
      change.find(({ id }) => id === TimeSlicePostID),
      withHiddenRates(who, TimeSlicePostID, Modifiers),
    );
    return change.save();
  },

  'ADMIN.TIMECARD.GET_TIMECARD_HISTORY': ({ userID, timeSlicePreIDs }, who) => ({
    TimeCardHistory: historyOf(personFor(who, userID), who.book, ({ entryId }) =>
      timeSlicePreIDs.includes(entryId),
    ).map(({ AuditTrailID, ActionDate, ActionType, ActionSource }) => ({
      AuditTrailID,
      ActionDate,
      ActionType,
      ActionSource,
    })),
  }),
  'ADMIN.TIMECARD.GET_TIMECARD_HISTORY_DETAILS': ({ userID, auditTrailID }, who) => {
    const [found] = historyOf(
      personFor(who, userID),
      who.book,
      ({ AuditTrailID }) => AuditTrailID === auditTrailID,
    );
    const { RoleInfo, ActionBy, AuditData, Note } = found ?? refuse(statusCodes.INVALID_REQUEST);
    return { RoleInfo, ActionBy, AuditData, Note };
  },
};
