import type { Person } from '@vandrel/sandbox/world';
import { statusCodes } from '../../src/codes/codes';
import { importedHoursLimits, type ManyPeopleOperations } from '../../src/many-people/records';
import {
  decline,
  type Localized,
  type RequestContext,
  refuse,
  type TimeHandlers,
} from '../handlers';
import { mustHave } from '../people/rights';
import { scheduleOf, userIdOf } from '../schedules/usual';
import { accountOf } from '../time-off/accounts';
import { adminTimeOffHandlers, isDay, typeFor } from '../time-off/admin';
import { timeOffBalanceHandlers } from '../time-off/balances';
import type { TimeOffType } from '../time-off/ledger';
import { dayIn } from '../wall-clock';
import { changeEach } from './batch';

const hour = 3600;
const texts = {
  endless: {
    en: 'This type of time off has no limit.',
    es: 'Este tipo de tiempo libre no tiene límite.',
  },
  date: { en: 'Enter a day that has balances.', es: 'Ingrese un día en el que haya saldos.' },
  hours: {
    en: 'Enter hours for at least one employee, up to 999.99 each.',
    es: 'Ingrese horas para al menos una persona, hasta 999.99 cada una.',
  },
} as const satisfies Record<string, Localized>;

type Mine = Pick<
  ManyPeopleOperations,
  | `ADMIN.BATCHACTION.${'ADJUST_BALANCES' | 'SCHEDULE_TIMEOFF' | 'PAUSE_ACCRUALS' | 'RECALCULATE_BALANCES'}`
  | 'SUBMITIMPORTACCRUALDATAREQUESTS'
>;

/** Returns the kind of time off. Refuses it if its balance is unlimited. */
function countedFor(who: RequestContext, person: Person, id: number): TimeOffType {
  const { timeOff, today } = who.book;
  const type = typeFor(who, person, today, id);
  return timeOff.earnedOn(person, type, today) === 'unlimited' ? decline(who, texts.endless) : type;
}

export const batchTimeOffHandlers: TimeHandlers<Mine> = {
  'ADMIN.BATCHACTION.ADJUST_BALANCES': (
    { PayTypeID, Date: day, Hours, IsAnchorPoint, Note, ...asked },
    who,
  ) => {
    mustHave(who, 'TIMEOFF_TAB', 'edit');
    const adjustment = {
      ...({
        ActionType: 'INSERT',
        TimeOffDataID: 0,
        PayTypeID,
        IsAnchorPoint,
        Notes: Note,
      } as const),
      ApplyToDate: day || who.book.today,
      DurationSecs: Math.round(Hours * hour),
    };
    return changeEach(who, asked, (person) => {
      countedFor(who, person, PayTypeID);
      return timeOffBalanceHandlers['ADMIN.TIMEOFF.SAVE_ADJUSTMENTS'](
        { TLRUserID: userIdOf(person), Adjustments: [adjustment] },
        who,
        {},
      );
    });
  },
  'ADMIN.BATCHACTION.SCHEDULE_TIMEOFF': (
    { UseDefaultStartTime, AddTimeOffRequestsItem: days, ...asked },
    who,
  ) => {
    mustHave(who, 'TIMEOFF_REQUEST', 'edit');
    const { PayTypeID, MgrNotes } = asked;
    return changeEach(who, asked, (person) => {
      const start = UseDefaultStartTime && (scheduleOf(person, who.book.company)?.start ?? '09:00');
      const ownDays = days.filter((day) => !day.ExceptUserIDs.includes(userIdOf(person)));
      const AddTimeOffRequestsItem = ownDays.map(({ TimeOffRequestedDate: at, HoursPerDay }) => ({
        TimeOffRequestedDate: start ? `${dayIn(at)}T${start}:00Z` : at,
        HoursPerDay,
      }));
      const { Messages } = adminTimeOffHandlers[
        'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS'
      ]({ TLRUserId: userIdOf(person), PayTypeID, MgrNotes, AddTimeOffRequestsItem }, who, {});
      if (Messages!.length > 0) refuse(statusCodes.INVALID_REQUEST, Messages!.join(' '));
    });
  },
  'ADMIN.BATCHACTION.PAUSE_ACCRUALS': ({ PayTypeID, FromDate, ToDate, ...asked }, who) => {
    mustHave(who, 'TIMEOFF_TAB', 'edit');
    const pause = { TimeOffPausedUserID: 0, PayTypeID, FromDate, ToDate, IsRemoved: false };
    return changeEach(who, asked, (person) => {
      countedFor(who, person, PayTypeID);
      return timeOffBalanceHandlers['ADMIN.TIMEOFF.SAVE_PAUSES'](
        { TLRUserID: userIdOf(person), Pauses: [pause] },
        who,
        {},
      );
    });
  },
  'ADMIN.BATCHACTION.RECALCULATE_BALANCES': ({ PayTypeID, RecalculateFrom, ...asked }, who) => {
    mustHave(who, 'TIMEOFF_TAB', 'edit');
    const recalculate =
      timeOffBalanceHandlers['ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.RECALCULATE_TIME_OFF_BALANCE'];
    return changeEach(who, asked, (person) => {
      countedFor(who, person, PayTypeID);
      return recalculate({ TLRUserID: userIdOf(person), PayTypeID, RecalculateFrom }, who, {});
    });
  },

  SUBMITIMPORTACCRUALDATAREQUESTS: (
    { RequestID = crypto.randomUUID(), FormData, UserIDs },
    who,
  ) => {
    mustHave(who, 'TIMEOFF_TAB', 'edit');
    const { PayTypeID, FromDate, ImportAccrualData: entries, Note, Hours } = FormData;
    const day = dayIn(FromDate);
    const { since } = who.book.timeOff;
    if (!isDay(day) || day < since) decline(who, texts.date);
    const hours = new Map(entries.map(({ UserID, AccrualHours }) => [UserID, AccrualHours]));
    const isRight = (some: unknown) =>
      typeof some === 'number' &&
      some > importedHoursLimits.least &&
      some <= importedHoursLimits.most;
    if (hours.size === 0 || ![...hours.values()].every(isRight)) decline(who, texts.hours);
    // For a single entry, `Hours` and `UserIDs` must repeat its data. For several entries, they
    // must be empty.
    const [only] = entries.length === 1 ? entries : [];
    if (
      Hours !== only?.AccrualHours ||
      UserIDs.length !== (only ? 1 : 0) ||
      UserIDs[0] !== only?.UserID
    )
      refuse(statusCodes.INVALID_REQUEST);
    return changeEach(who, { RequestID, UserIDs: [...hours.keys()] }, (person) => {
      const seconds = Math.round(hours.get(userIdOf(person))! * hour);
      const { id: type } = countedFor(who, person, PayTypeID);
      const added = {
        id: who.book.newId(),
        type,
        day,
        seconds,
        note: Note,
        action: 'ADDEDACCRUALS',
      } as const;
      accountOf(who.book, person.weid).adjustments.push(added);
    });
  },
};
