import { addDays, type Day, daysBetween, daysFrom } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { pickBy } from 'es-toolkit';
import { unassigned } from '../../src/codes/codes';
import type { ManyPeopleOperations } from '../../src/many-people/records';
import type { WorkDetails } from '../../src/records/records';
import type { TimeBook } from '../book';
import {
  type Localized,
  type RequestContext,
  refuseBecause,
  requestedRange,
  type TimeHandlers,
} from '../handlers';
import { personAdjustmentHandlers } from '../pay-adjustments/admin';
import { adjustmentsOf, buyoutTypeId } from '../pay-adjustments/own';
import { visiblePeople } from '../people/administrators';
import { workDetailsOf } from '../people/labor-levels';
import { mustHaveRight } from '../people/rights';
import { mustBeBookableOn, placeChosen } from '../punches/punching';
import { userIdOf } from '../schedules/usual';
import { payPeriodOn, timeUserOf } from '../settings';
import { adminTimeCardHandlers } from '../time-cards/admin';
import { cardsOf, daysByApproval } from '../time-cards/cards';
import { CardChange } from '../time-cards/change';
import { forecastDays, hasForecastPolicy } from '../time-cards/forecasts';
import { laterDay, setLocks } from '../time-cards/locks';
import { mustBeEditable } from '../time-cards/open-days';
import {
  entriesOf,
  hasMissingPunch,
  type WorkedDay,
  workedDaysBetween,
} from '../time-cards/worked-stretches';
import { isDay } from '../time-off/admin';
import { enteredDaysOff } from '../time-off/entered-days-off';
import { dayIn } from '../wall-clock';
import { changeEach, sendBatchOutcome } from './batch';
import { validEmailAddress } from './letters';
import {
  changeModifiers,
  chosenModifiersOf,
  isPlaceChosen,
  type ModifiersParams,
  requestedPlace,
} from './modifiers';

const texts = {
  date: { en: 'Enter a day.', es: 'Ingrese un día.' },
  future: { en: 'Choose a day up to today.', es: 'Elija un día hasta hoy.' },
  noWork: { en: 'They didn’t work on these days.', es: 'No ha trabajado en esos días.' },
  empty: {
    en: 'There’s nothing to delete on these days.',
    es: 'No hay nada que eliminar en esos días.',
  },
  noAdjustments: {
    en: 'They have no such pay adjustments on these days.',
    es: 'No tiene esos ajustes de pago en esos días.',
  },
  place: { en: 'Choose where to charge their work.', es: 'Elija a qué se asigna su trabajo.' },
  closed: { en: 'It’s already closed.', es: 'Ya está cerrada.' },
  locked: { en: 'It’s already locked.', es: 'Ya está bloqueada.' },
  open: { en: 'It’s already open.', es: 'Ya está abierta.' },
  missing: { en: 'A punch is missing before then.', es: 'Falta un registro antes de esa fecha.' },
  policy: { en: 'They have no forecast policy.', es: 'No tiene una política de previsión.' },
  noPlan: {
    en: 'They have nothing scheduled on these days.',
    es: 'No tiene nada programado en esos días.',
  },
  long: { en: 'Choose fewer days.', es: 'Elija menos días.' },
} as const satisfies Record<string, Localized>;

/** Time cards can be recalculated for this many days in the past. */
const farthestBack = 365;
/** The maximum number of days in one request to recalculate. */
const mostReprocessed = 92;
const mostForecast = 120;
export const reprocessableRange = (today: Day) => ({
  firstDay: addDays(today, -farthestBack),
  lastDay: today,
});

const requestedDate = (context: RequestContext, day: string): Day =>
  isDay(day) ? day : refuseBecause(context, texts.date);
function requestedDays(
  context: RequestContext,
  { StartDate, EndDate }: { StartDate: string; EndDate: string },
  { mostDays = Number.POSITIVE_INFINITY } = {},
): [Day, Day] {
  const [from, to] = requestedRange(
    context,
    requestedDate(context, StartDate),
    requestedDate(context, EndDate),
  );
  return daysBetween(from, to) < mostDays ? [from, to] : refuseBecause(context, texts.long);
}
const requestedAddress = (context: RequestContext, { Email }: { Email?: string }) =>
  Email && validEmailAddress(context, Email);

type Mine = Pick<
  ManyPeopleOperations,
  `ADMIN.BATCHACTION.${
    | 'GET_FINAL_CHECK'
    | 'ADD_PUNCH'
    | 'ADD_WORK_SHIFT'
    | 'ADD_NON_WORK_SHIFT'
    | 'MANAGE_MODIFIERS'
    | 'REASSIGN_LABOR_LEVELS'
    | 'ADD_PAYADJUSTMENT'
    | 'DELETE_PAYADJUSTMENT'
    | 'DELETE_TIME_CARDS'
    | 'CLOSE_OR_LOCK_TIMECARDS'
    | 'OPEN_TIMECARDS'
    | 'FORECAST_TIMECARDS'
    | 'REPROCESS_TIMECARDS'}`
>;

function locksOf(person: Person, book: TimeBook) {
  const { TimeCardClosedThru, TimeCardLockedThru } = timeUserOf(person, book);
  return { closed: dayIn(TimeCardClosedThru!), locked: dayIn(TimeCardLockedThru!) };
}
function saveLocks(person: Person, locks: { closed: Day; locked: Day }, book: TimeBook): void {
  const payPeriodStart = dayIn(payPeriodOn(book.today, book).FromDate!);
  setLocks(person, locks, payPeriodStart, book);
}

/** Refuses days without work, and days that the user can't change. */
function workedDaysIn(context: RequestContext, person: Person, from: Day, to: Day): WorkedDay[] {
  const days = workedDaysBetween(person, context.book, from, to).filter(
    ({ worked }) => worked.length > 0,
  );
  if (days.length === 0) refuseBecause(context, texts.noWork);
  mustBeEditable(context, person, [days[0]!.day]);
  return days;
}
/** Moves entries to other units. 0 keeps a level as it is. */
function rebook(days: readonly WorkedDay[], workDetails: WorkDetails, change: CardChange) {
  const chosenLevels = pickBy(workDetails, (id) => id !== 0);
  for (const { day } of days)
    for (const shift of change.draft.clear(day)) {
      const punches = shift.punches.map((punch) => ({ ...punch, ...chosenLevels }));
      change.draft.add({ ...shift, punches });
    }
}
function addPunches(
  { Punches, ...params }: Mine['ADMIN.BATCHACTION.ADD_WORK_SHIFT']['params'],
  context: RequestContext,
) {
  mustHaveRight(context, 'TIMECARD', 'add');
  const save = adminTimeCardHandlers['ADMIN.TIMECARD.SAVE_WORK_PUNCHES'];
  return changeEach(context, params, (person) =>
    save({ UserID: userIdOf(person), Kind: 'Add', Punches: [...Punches] }, context, {}),
  );
}
/** Refuses the whole request if the units don't exist or have ended. */
function mustBeValidPlace(context: RequestContext, workDetails: WorkDetails, lastDay: Day) {
  const unassignedPlace = {
    LaborLevelDetailID: unassigned,
    JobCostingDetailID: unassigned,
    LaborDistributionDetailID: unassigned,
  };
  placeChosen(workDetails, unassignedPlace, context);
  mustBeBookableOn(workDetails, lastDay, context);
}

export const batchCardHandlers: TimeHandlers<Mine> = {
  'ADMIN.BATCHACTION.GET_FINAL_CHECK': ({ UserIDs, EffectiveDate }, context) => {
    mustHaveRight(context, 'TIMECARD', 'view');
    const { book } = context;
    const until = requestedDate(context, EffectiveDate);
    const selectedIds = UserIDs && new Set(UserIDs);
    const people = visiblePeople(context).filter(
      (person) => !selectedIds || selectedIds.has(userIdOf(person)),
    );
    return {
      Employees: people.map((person) => {
        const firstOpenDay = addDays(locksOf(person, book).closed, 1);
        const card = cardsOf([person], firstOpenDay, until, book)[0]!;
        return {
          UserID: userIdOf(person),
          MissingPunchCount: card.days.filter(hasMissingPunch).length,
          UnapprovedCount: daysByApproval(card).openDays.length,
        };
      }),
    };
  },

  'ADMIN.BATCHACTION.ADD_PUNCH': ({ Punch, ...params }, context) =>
    addPunches({ ...params, Punches: [Punch] }, context),
  'ADMIN.BATCHACTION.ADD_WORK_SHIFT': addPunches,
  'ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT': ({ Entry, ...params }, context) => {
    mustHaveRight(context, 'TIMECARD', 'add');
    const day = requestedDate(context, dayIn(Entry.ActualDateTimeIn));
    return changeEach(context, params, (person) => {
      mustBeEditable(context, person, [day]);
      const nonWorkEntry = {
        UserID: userIdOf(person),
        TimeSlicePreID: 0,
        IsManagerApproved: true,
        IsEmployeeApproved: false,
        Entry,
      };
      return adminTimeCardHandlers['ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY'](nonWorkEntry, context, {});
    });
  },

  'ADMIN.BATCHACTION.MANAGE_MODIFIERS': (params: ModifiersParams, context) => {
    mustHaveRight(context, 'MODIFIERS', 'edit');
    const [from, to] = requestedDays(context, params);
    const chosenModifiers = chosenModifiersOf(context, params);
    return changeEach(
      context,
      { RequestID: params.RequestID, UserIDs: params.UserIds },
      (person) => {
        const days = workedDaysIn(context, person, from, to);
        const change = new CardChange(context, person);
        const workDetails = requestedPlace(params, person, context);
        if (isPlaceChosen(workDetails)) {
          mustBeValidPlace(context, workDetails, to);
          rebook(days, workDetails, change);
        }
        const changeOthers = changeModifiers(
          context,
          person,
          days,
          params,
          chosenModifiers,
          change,
        );
        change.save();
        changeOthers();
      },
    );
  },
  'ADMIN.BATCHACTION.REASSIGN_LABOR_LEVELS': (params, context) => {
    mustHaveRight(context, 'TIMECARD', 'edit');
    const [from, to] = requestedDays(context, params);
    const workDetails = workDetailsOf(params);
    if (!isPlaceChosen(workDetails)) refuseBecause(context, texts.place);
    mustBeValidPlace(context, workDetails, to);
    return changeEach(context, params, (person) => {
      const change = new CardChange(context, person);
      rebook(workedDaysIn(context, person, from, to), workDetails, change);
      change.save();
    });
  },

  'ADMIN.BATCHACTION.ADD_PAYADJUSTMENT': ({ RequestID, UserIDs, ...adjustment }, context) => {
    mustHaveRight(context, 'PAYADJUSTMENTS', 'add');
    return changeEach(context, { RequestID, UserIDs }, (person) =>
      personAdjustmentHandlers.ADDPAYADJUSTMENTDATA(
        { ...adjustment, EmployeeID: userIdOf(person) },
        context,
        {},
      ),
    );
  },
  'ADMIN.BATCHACTION.DELETE_PAYADJUSTMENT': ({ PayAdjustmentID, Note, ...params }, context) => {
    mustHaveRight(context, 'PAYADJUSTMENTS', 'delete');
    const { book } = context;
    const [from, to] = requestedDays(context, params);
    return changeEach(context, params, (person) => {
      const adjustments = adjustmentsOf(person, book).filter(
        ({ PayAdjustmentID: type, PayAdjustmentDate }) => {
          // With `PayAdjustmentID` 0, payouts of time off aren't deleted, as this would also give
          // back the hours.
          const isOfType = PayAdjustmentID === 0 ? type !== buyoutTypeId : type === PayAdjustmentID;
          return isOfType && from <= dayIn(PayAdjustmentDate!) && dayIn(PayAdjustmentDate!) <= to;
        },
      );
      if (adjustments.length === 0) refuseBecause(context, texts.noAdjustments);
      const days = adjustments.map(({ PayAdjustmentDate }) => dayIn(PayAdjustmentDate!));
      mustBeEditable(context, person, days);
      for (const { PayAdjustmentDataID } of adjustments)
        personAdjustmentHandlers.DELETEPAYADJUSTMENTDATA(
          { EmployeeID: userIdOf(person), PayAdjustmentDataID, Note },
          context,
          {},
        );
    });
  },

  'ADMIN.BATCHACTION.DELETE_TIME_CARDS': ({ Note, ...params }, context) => {
    mustHaveRight(context, 'TIMECARD', 'delete');
    const { book } = context;
    const [from, to] = requestedDays(context, params);
    return changeEach(context, params, (person) => {
      const change = new CardChange(context, person);
      let isEmpty = true;
      for (const day of workedDaysBetween(person, book, from, to)) {
        // Only deletes time off that was entered in the time card. Requested time off is deleted
        // with its request.
        const timeOff = entriesOf(day, person, book).filter(({ id }) =>
          enteredDaysOff(book).has(id),
        );
        const hasWork = day.worked.length > 0 || day.isMissed;
        if (hasWork) change.draft.clear(day.day);
        if (timeOff.length > 0) change.remove({ day, entries: timeOff });
        isEmpty &&= !hasWork && timeOff.length === 0;
      }
      if (isEmpty) refuseBecause(context, texts.empty);
      change.save(Note);
    });
  },
  'ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS': (
    { ActionType, EffectiveDate, ...params },
    context,
  ) => {
    mustHaveRight(context, 'CANEDITLOCKEDTIMECARDS', 'edit');
    const { book } = context;
    const until = requestedDate(context, EffectiveDate);
    if (until > book.today) refuseBecause(context, texts.future);
    const address = requestedAddress(context, params);
    const isClosing = ActionType === 'CLOSE';
    const answer = changeEach(context, params, (person) => {
      const { closed, locked } = locksOf(person, book);
      if (until <= closed) refuseBecause(context, texts.closed);
      if (!isClosing && until <= locked) refuseBecause(context, texts.locked);
      if (
        isClosing &&
        book.canLackPunches(person) &&
        workedDaysBetween(person, book, addDays(closed, 1), until).some(hasMissingPunch)
      )
        refuseBecause(context, texts.missing);
      saveLocks(
        person,
        { closed: isClosing ? until : closed, locked: laterDay(until, locked) },
        book,
      );
    });
    return sendBatchOutcome(
      book,
      address,
      isClosing ? 'Time cards were closed' : 'Time cards were locked',
      answer,
    );
  },
  'ADMIN.BATCHACTION.OPEN_TIMECARDS': (
    { EffectiveDate, LockThisTimeCardAfterOpening, ...params },
    context,
  ) => {
    mustHaveRight(context, 'CANEDITLOCKEDTIMECARDS', 'edit');
    const { book } = context;
    const dayBefore = addDays(requestedDate(context, EffectiveDate), -1);
    const address = requestedAddress(context, params);
    const answer = changeEach(context, params, (person) => {
      const { closed, locked } = locksOf(person, book);
      if (dayBefore >= (LockThisTimeCardAfterOpening ? closed : locked))
        refuseBecause(context, texts.open);
      const earlierDay = (day: Day) => (day < dayBefore ? day : dayBefore);
      saveLocks(
        person,
        {
          closed: earlierDay(closed),
          locked: LockThisTimeCardAfterOpening ? locked : earlierDay(locked),
        },
        book,
      );
    });
    return sendBatchOutcome(book, address, 'Time cards were opened', answer);
  },

  'ADMIN.BATCHACTION.FORECAST_TIMECARDS': (params, context) => {
    mustHaveRight(context, 'TIMECARD', 'edit');
    const { book } = context;
    const days = daysFrom(...requestedDays(context, params, { mostDays: mostForecast })).filter(
      (day) => day > book.today,
    );
    const address = requestedAddress(context, params);
    const answer = changeEach(context, params, (person) => {
      if (!hasForecastPolicy(person)) refuseBecause(context, texts.policy);
      const plannedDays = days.filter((day) => book.roster.expectedShifts(person, day).length > 0);
      if (plannedDays.length === 0) refuseBecause(context, texts.noPlan);
      for (const day of plannedDays) forecastDays(book, person.weid).add(day);
    });
    return sendBatchOutcome(book, address, 'Time cards were forecast', answer);
  },
  // Nothing to do here, as hours are always calculated from the punches.
  'ADMIN.BATCHACTION.REPROCESS_TIMECARDS': (params, context) => {
    mustHaveRight(context, 'TIMECARD', 'edit');
    const { book } = context;
    const [from, to] = requestedDays(context, params, { mostDays: mostReprocessed });
    const { firstDay, lastDay } = reprocessableRange(book.today);
    if (from < firstDay || to > lastDay) refuseBecause(context, texts.future);
    const address = requestedAddress(context, params);
    const answer = changeEach(context, params, (person) => mustBeEditable(context, person, [from]));
    return sendBatchOutcome(book, address, 'Your time cards are recalculated', answer);
  },
};
