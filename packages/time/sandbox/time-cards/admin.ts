import { daysBetween, daysFrom } from '@vandrel/core/day';
import { chunk, partition, pick } from 'es-toolkit';
import type { AdminTimeCardOperations } from '../../src/admin-time-card/admin-time-card';
import { serviceStatusCodes } from '../../src/codes/codes';
import { unlimitedBalance } from '../../src/time-off/time-off';
import {
  type RequestContext,
  refuse,
  refuseBecause,
  requestedRange,
  type TimeHandlers,
} from '../handlers';
import { visiblePerson } from '../people/administrators';
import { mustHaveRight } from '../people/rights';
import { placeChosen } from '../punches/punching';
import { usualStartTimeOf, workdaySeconds } from '../schedules/usual';
import { exceedsBalance } from '../time-off/entered-days-off';
import { timeOffTypes } from '../time-off/ledger';
import { dayIn, minutesBetween, timeOfDay } from '../wall-clock';
import { cardHashOf, cardsOf, daysByApproval, figuresOf, ownApprovals } from './cards';
import { CardChange } from './change';
import { historyOf } from './history';
import { availableModifiers, withHiddenRates } from './modifiers';
import { dayRecord } from './records';
import { hasMissingPunch, workedDaysBetween } from './worked-stretches';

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
const mostDaysMoved = 92;

function approvalFlags(approvedCount: number, openCount: number) {
  if (approvedCount + openCount === 0) return null;
  return {
    Approved: openCount === 0,
    PartApproved: approvedCount > 0 && openCount > 0,
    NotApproved: approvedCount === 0,
  };
}

const changeOf = (context: RequestContext, userId: number) =>
  new CardChange(context, visiblePerson(context, userId));

export const adminTimeCardHandlers: TimeHandlers<AdminTimeCardOperations> = {
  'ADMIN.TIMECARD.GET_TIMECARD': ({ UserID, FromDate, ToDate }, context) => {
    mustHaveRight(context, section, 'view');
    const { book } = context;
    const person = visiblePerson(context, UserID);
    const [from, to] = requestedRange(context, FromDate, ToDate);
    const card = cardsOf([person], from, to, book)[0]!;
    const { approvedDays, openDays } = daysByApproval(card);
    const [ownOpen, ownApproved] = partition(
      card.days,
      (day) => ownApprovals({ ...card, days: [day] }).hasUnapproved,
    );
    const days = new Map(workedDaysBetween(person, book, from, to).map((day) => [day.day, day]));
    return {
      TimeCard: {
        ...book.nameOf(person),
        HashCode: cardHashOf(card),
        TimeCardLockedThru: card.timeUser.TimeCardLockedThru,
        TimeCardClosedThru: card.timeUser.TimeCardClosedThru,
        Days: daysFrom(from, to).map((day) => dayRecord(days.get(day)!, card, context)),
        TotalPaidHours: figuresOf(card).paid,
        GrandTotals: {
          EmployeeApprovals: approvalFlags(ownApproved.length, ownOpen.length),
          ManagerApprovals: approvalFlags(approvedDays.length, openDays.length),
          HasMissingPunch: card.days.some(hasMissingPunch),
        },
      },
    };
  },
  'ADMIN.TIMECARD.GET_ENTRY_OPTIONS': ({ UserID, Date: at }, context) => {
    const { book, language } = context;
    const person = visiblePerson(context, UserID);
    return {
      NonWorkTypes: timeOffTypes.map((type) => {
        const balance = book.timeOff.balance(person, type, dayIn(at), { withRequested: true });
        const name = type.name[language];
        const hasBalance = balance !== unlimitedBalance && !type.isBalanceHidden;
        return {
          PayTypeId: type.id,
          PayTypeWithBalance: hasBalance ? `${name} (${(balance / hour).toFixed(2)})` : name,
        };
      }),
      DefaultStart: `${dayIn(at)}T${usualStartTimeOf(person, book.company)}:00`,
      // Without the unpaid meal.
      DefaultShiftLengthSecs: workdaySeconds,
    };
  },

  'ADMIN.TIMECARD.SAVE_WORK_PUNCHES': ({ UserID, Kind, Punches }, context) => {
    mustHaveRight(context, section, Kind === 'Add' ? 'add' : 'edit');
    const change = changeOf(context, UserID);
    // New entries come as pairs of an in punch and an out punch.
    const entries = Kind === 'Add' ? chunk(Punches, 2) : [Punches];
    for (const punches of entries) change.putPunches(punches);
    return change.save();
  },
  'ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY': (
    { UserID, TimeSlicePreID: knownId, IsEmployeeApproved, Entry },
    context,
  ) => {
    mustHaveRight(context, section, knownId ? 'edit' : 'add');
    const { book } = context;
    const person = visiblePerson(context, UserID);
    const change = changeOf(context, UserID);
    const replacedEntries = knownId
      ? change.findEntries(({ punchIds }) => punchIds.includes(knownId))
      : undefined;
    if (replacedEntries) change.remove(replacedEntries);
    const type =
      timeOffTypes.find(({ id }) => id === Entry.PayTypeId) ?? refuseBecause(context, texts.type);
    const start = Entry.ActualDateTimeIn;
    const seconds = minutesBetween(start, Entry.ActualDateTimeOut) * 60;
    if (!(seconds > 0 && seconds <= 24 * hour)) refuseBecause(context, texts.hours);
    const { off } = replacedEntries?.entries[0] ?? {};
    const additionalSeconds = off?.type === type.id ? seconds - off.seconds : seconds;
    if (exceedsBalance(type, additionalSeconds, person, book))
      refuseBecause(context, texts.balance);
    const dayOff = {
      day: dayIn(start),
      start: timeOfDay(start),
      seconds,
      type: type.id,
      note: Entry.Note,
      isOwn: false,
    };
    const workDetails = placeChosen(Entry, book.laborLevels.defaultPlaceOf(person), context);
    change.putDayOff({ ...dayOff, workDetails }, { isApprovedByPerson: IsEmployeeApproved });
    return change.save();
  },
  'ADMIN.TIMECARD.DELETE_PUNCHES': ({ UserID, TimeSlicePreIDs: ids, MgrNote, Kind }, context) => {
    mustHaveRight(context, section, 'delete');
    const change = changeOf(context, UserID);
    change.remove(
      change.findEntries(({ id }) => (Kind === 'Day' ? ids.includes(id) : id === ids[0])),
    );
    return change.save(MgrNote);
  },
  'ADMIN.TIMECARD.MOVE_ENTRIES': ({ UserID, TimeSlicePostIDs: ids, FromDate, ToDate }, context) => {
    mustHaveRight(context, section, 'edit');
    const change = changeOf(context, UserID);
    const entries = change.findEntries(({ id }) => ids.includes(id));
    const distance = daysBetween(dayIn(FromDate), dayIn(ToDate));
    if (!(Math.abs(distance) <= mostDaysMoved)) refuseBecause(context, texts.far);
    if (distance !== 0) change.move(entries, dayIn(ToDate));
    return change.save();
  },

  GETMODIFIERS: (_, context) => {
    mustHaveRight(context, 'MODIFIERS', 'edit');
    return { ModifiersList: availableModifiers(context) };
  },
  'ADMIN.TIMECARD.SAVE_MODIFIERS': ({ UserID, TimeSlicePostID, Modifiers }, context) => {
    mustHaveRight(context, 'MODIFIERS', 'edit');
    const change = changeOf(context, UserID);
    change.applyModifiers(
      change.findEntries(({ id }) => id === TimeSlicePostID),
      withHiddenRates(context, TimeSlicePostID, Modifiers),
    );
    return change.save();
  },

  'ADMIN.TIMECARD.GET_TIMECARD_HISTORY': ({ userID, timeSlicePreIDs }, context) => {
    const person = visiblePerson(context, userID);
    const history = historyOf(person, context.book, ({ entryId }) =>
      timeSlicePreIDs.includes(entryId),
    );
    return {
      TimeCardHistory: history.map((change) =>
        pick(change, ['AuditTrailID', 'ActionDate', 'ActionType', 'ActionSource']),
      ),
    };
  },
  'ADMIN.TIMECARD.GET_TIMECARD_HISTORY_DETAILS': ({ userID, auditTrailID }, context) => {
    const [change] = historyOf(
      visiblePerson(context, userID),
      context.book,
      ({ AuditTrailID }) => AuditTrailID === auditTrailID,
    );
    const { RoleInfo, ActionBy, AuditData, Note } =
      change ?? refuse(serviceStatusCodes.INVALID_REQUEST);
    return { RoleInfo, ActionBy, AuditData, Note };
  },
};
