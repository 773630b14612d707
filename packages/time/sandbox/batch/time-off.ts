import type { Person } from '@vandrel/sandbox/world';
import { isEqual } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import { importedHoursLimits, type ManyPeopleOperations } from '../../src/many-people/records';
import {
  type Localized,
  type RequestContext,
  refuse,
  refuseBecause,
  type TimeHandlers,
} from '../handlers';
import { mustHaveRight } from '../people/rights';
import { userIdOf, usualStartTimeOf } from '../schedules/usual';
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
function limitedTypeFor(context: RequestContext, person: Person, id: number): TimeOffType {
  const { timeOff, today } = context.book;
  const type = typeFor(context, person, today, id);
  return timeOff.accrualOn(person, type, today) === 'unlimited'
    ? refuseBecause(context, texts.endless)
    : type;
}

export const batchTimeOffHandlers: TimeHandlers<Mine> = {
  'ADMIN.BATCHACTION.ADJUST_BALANCES': (
    { PayTypeID, Date: day, Hours, IsAnchorPoint, Note, ...params },
    context,
  ) => {
    mustHaveRight(context, 'TIMEOFF_TAB', 'edit');
    const adjustment = {
      ActionType: 'INSERT',
      TimeOffDataID: 0,
      PayTypeID,
      IsAnchorPoint,
      Notes: Note,
      ApplyToDate: day || context.book.today,
      DurationSecs: Math.round(Hours * hour),
    } as const;
    return changeEach(context, params, (person) => {
      limitedTypeFor(context, person, PayTypeID);
      return timeOffBalanceHandlers['ADMIN.TIMEOFF.SAVE_ADJUSTMENTS'](
        { TLRUserID: userIdOf(person), Adjustments: [adjustment] },
        context,
        {},
      );
    });
  },
  'ADMIN.BATCHACTION.SCHEDULE_TIMEOFF': (
    { UseDefaultStartTime, AddTimeOffRequestsItem: days, ...params },
    context,
  ) => {
    mustHaveRight(context, 'TIMEOFF_REQUEST', 'edit');
    const { PayTypeID, MgrNotes } = params;
    return changeEach(context, params, (person) => {
      const start = UseDefaultStartTime && usualStartTimeOf(person, context.book.company);
      const ownDays = days.filter((day) => !day.ExceptUserIDs.includes(userIdOf(person)));
      const AddTimeOffRequestsItem = ownDays.map(({ TimeOffRequestedDate: at, HoursPerDay }) => ({
        TimeOffRequestedDate: start ? `${dayIn(at)}T${start}:00Z` : at,
        HoursPerDay,
      }));
      const schedule =
        adminTimeOffHandlers['ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS'];
      const request = {
        TLRUserId: userIdOf(person),
        PayTypeID,
        MgrNotes,
        AddTimeOffRequestsItem,
      };
      const { Messages } = schedule(request, context, {});
      if (Messages!.length > 0) refuse(serviceStatusCodes.INVALID_REQUEST, Messages!.join(' '));
    });
  },
  'ADMIN.BATCHACTION.PAUSE_ACCRUALS': ({ PayTypeID, FromDate, ToDate, ...params }, context) => {
    mustHaveRight(context, 'TIMEOFF_TAB', 'edit');
    const pause = { TimeOffPausedUserID: 0, PayTypeID, FromDate, ToDate, IsRemoved: false };
    return changeEach(context, params, (person) => {
      limitedTypeFor(context, person, PayTypeID);
      return timeOffBalanceHandlers['ADMIN.TIMEOFF.SAVE_PAUSES'](
        { TLRUserID: userIdOf(person), Pauses: [pause] },
        context,
        {},
      );
    });
  },
  'ADMIN.BATCHACTION.RECALCULATE_BALANCES': (
    { PayTypeID, RecalculateFrom, ...params },
    context,
  ) => {
    mustHaveRight(context, 'TIMEOFF_TAB', 'edit');
    const recalculate =
      timeOffBalanceHandlers['ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.RECALCULATE_TIME_OFF_BALANCE'];
    return changeEach(context, params, (person) => {
      limitedTypeFor(context, person, PayTypeID);
      return recalculate({ TLRUserID: userIdOf(person), PayTypeID, RecalculateFrom }, context, {});
    });
  },

  SUBMITIMPORTACCRUALDATAREQUESTS: (
    { RequestID = crypto.randomUUID(), FormData, UserIDs },
    context,
  ) => {
    mustHaveRight(context, 'TIMEOFF_TAB', 'edit');
    const { PayTypeID, FromDate, ImportAccrualData: entries, Note, Hours } = FormData;
    const day = dayIn(FromDate);
    const { since } = context.book.timeOff;
    if (!isDay(day) || day < since) refuseBecause(context, texts.date);
    const hours = new Map(entries.map(({ UserID, AccrualHours }) => [UserID, AccrualHours]));
    const { least, most } = importedHoursLimits;
    const isValid = (value: unknown) => typeof value === 'number' && value > least && value <= most;
    if (hours.size === 0 || ![...hours.values()].every(isValid))
      refuseBecause(context, texts.hours);
    // For a single entry, `Hours` and `UserIDs` must repeat its data. For several entries, they
    // must be empty.
    const [singleEntry] = entries.length === 1 ? entries : [];
    const expectedIds = singleEntry ? [singleEntry.UserID] : [];
    if (Hours !== singleEntry?.AccrualHours || !isEqual(UserIDs, expectedIds))
      refuse(serviceStatusCodes.INVALID_REQUEST);
    return changeEach(context, { RequestID, UserIDs: [...hours.keys()] }, (person) => {
      const seconds = Math.round(hours.get(userIdOf(person))! * hour);
      const { id: type } = limitedTypeFor(context, person, PayTypeID);
      const adjustment = {
        id: context.book.newId(),
        type,
        day,
        seconds,
        note: Note,
        action: 'ADDEDACCRUALS',
      } as const;
      accountOf(context.book, person.weid).adjustments.push(adjustment);
    });
  },
};
