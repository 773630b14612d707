import { addDays, type Day, daysBetween, daysFrom } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { ManyPeopleOperations } from '../../src/many-people/records';
import type { WorkDetails } from '../../src/records/records';
import type { TimeBook } from '../book';
import {
  decline,
  type Localized,
  type RequestContext,
  rangeAsked,
  type TimeHandlers,
} from '../handlers';
import { personAdjustmentHandlers } from '../pay-adjustments/admin';
import { adjustmentsOf, buyoutTypeId } from '../pay-adjustments/own';
import { peopleFor } from '../people/administrators';
import { workDetailsOf } from '../people/labor-levels';
import { mustHave } from '../people/rights';
import { mustBeBookableOn, placeChosen } from '../punches/punching';
import { userIdOf } from '../schedules/usual';
import { payPeriodOn, timeUserOf } from '../settings';
import { adminTimeCardHandlers } from '../time-cards/admin';
import { cardsOf, daysByApproval } from '../time-cards/cards';
import { CardChange } from '../time-cards/change';
import { forecastDays, hasForecastPolicy } from '../time-cards/forecasts';
import { laterDay, setLocks } from '../time-cards/locks';
import { mustBeOpen } from '../time-cards/open-days';
import {
  entriesOf,
  hasMissingPunch,
  type WorkedDay,
  workedDaysOf,
} from '../time-cards/worked-stretches';
import { isDay } from '../time-off/admin';
import { enteredDaysOff } from '../time-off/entered-days-off';
import { dayIn } from '../wall-clock';
import { changeEach, sendBatchOutcome } from './batch';
import { validEmailAddress } from './letters';
import {
  isPlaceChosen,
  type ModifiersAsked,
  modifiersChosen,
  modify,
  placeAsked,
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
  first: addDays(today, -farthestBack),
  last: today,
});

const dateAsked = (who: RequestContext, day: string): Day =>
  isDay(day) ? day : decline(who, texts.date);
function daysAsked(
  who: RequestContext,
  { StartDate, EndDate }: { StartDate: string; EndDate: string },
  most?: number,
): [Day, Day] {
  const [from, to] = rangeAsked(who, dateAsked(who, StartDate), dateAsked(who, EndDate));
  return most !== undefined && daysBetween(from, to) >= most
    ? decline(who, texts.long)
    : [from, to];
}
const addressAsked = (who: RequestContext, { Email }: { Email?: string }) =>
  Email && validEmailAddress(who, Email);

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

function closedUntil(person: Person, book: TimeBook) {
  const { TimeCardClosedThru, TimeCardLockedThru } = timeUserOf(person, book);
  return { closed: dayIn(TimeCardClosedThru!), locked: dayIn(TimeCardLockedThru!) };
}
const lay = (person: Person, locks: { closed: Day; locked: Day }, book: TimeBook) =>
  setLocks(person, locks, dayIn(payPeriodOn(book.today, book).FromDate!), book);

function workIn(who: RequestContext, person: Person, from: Day, to: Day): WorkedDay[] {
  const days = workedDaysOf(person, who.book, from, to).filter(({ worked }) => worked.length > 0);
  if (days.length === 0) decline(who, texts.noWork);
  mustBeOpen(who, person, [days[0]!.day]);
  return days;
}
/** Moves entries to other units. 0 keeps a level as it is. */
function rebook(days: readonly WorkedDay[], where: WorkDetails, change: CardChange) {
  const chosen = Object.fromEntries(Object.entries(where).filter(([, id]) => id !== 0));
  for (const { day } of days)
    for (const shift of change.draft.clear(day))
      change.draft.add({
        ...shift,
        punches: shift.punches.map((punch) => ({ ...punch, ...chosen })),
      });
}
function addPunches(
  { Punches, ...asked }: Mine['ADMIN.BATCHACTION.ADD_WORK_SHIFT']['params'],
  who: RequestContext,
) {
  mustHave(who, 'TIMECARD', 'add');
  const save = adminTimeCardHandlers['ADMIN.TIMECARD.SAVE_WORK_PUNCHES'];
  return changeEach(who, asked, (person) =>
    save({ UserID: userIdOf(person), Kind: 'Add', Punches: [...Punches] }, who, {}),
  );
}
/** Refuses the whole request if the units don't exist or have ended. */
function mustExist(who: RequestContext, where: WorkDetails, last: Day) {
  placeChosen(
    where,
    { LaborLevelDetailID: -1, JobCostingDetailID: -1, LaborDistributionDetailID: -1 },
    who,
  );
  mustBeBookableOn(where, last, who);
}

export const batchCardHandlers: TimeHandlers<Mine> = {
  'ADMIN.BATCHACTION.GET_FINAL_CHECK': ({ UserIDs, EffectiveDate }, who) => {
    mustHave(who, 'TIMECARD', 'view');
    const { book } = who;
    const until = dateAsked(who, EffectiveDate);
    const wanted = UserIDs && new Set(UserIDs);
    return {
      Employees: peopleFor(who)
        .filter((person) => !wanted || wanted.has(userIdOf(person)))
        .map((person) => {
          const [checked] = cardsOf(
            [person],
            addDays(closedUntil(person, book).closed, 1),
            until,
            book,
          );
          return {
            UserID: userIdOf(person),
            MissingPunchCount: checked!.days.filter(hasMissingPunch).length,
            UnapprovedCount: daysByApproval(checked!).open.length,
          };
        }),
    };
  },

  'ADMIN.BATCHACTION.ADD_PUNCH': ({ Punch, ...asked }, who) =>
    addPunches({ ...asked, Punches: [Punch] }, who),
  'ADMIN.BATCHACTION.ADD_WORK_SHIFT': addPunches,
  'ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT': ({ Entry, ...asked }, who) => {
    mustHave(who, 'TIMECARD', 'add');
    const day = dateAsked(who, dayIn(Entry.ActualDateTimeIn));
    return changeEach(who, asked, (person) => {
      mustBeOpen(who, person, [day]);
      const added = {
        UserID: userIdOf(person),
        TimeSlicePreID: 0,
        IsManagerApproved: true,
        IsEmployeeApproved: false,
        Entry,
      };
      return adminTimeCardHandlers['ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY'](added, who, {});
    });
  },

  'ADMIN.BATCHACTION.MANAGE_MODIFIERS': (asked: ModifiersAsked, who) => {
    mustHave(who, 'MODIFIERS', 'edit');
    const [from, to] = daysAsked(who, asked);
    const chosen = modifiersChosen(who, asked);
    return changeEach(who, { RequestID: asked.RequestID, UserIDs: asked.UserIds }, (person) => {
      const days = workIn(who, person, from, to);
      const change = new CardChange(who, person);
      const where = placeAsked(asked, person, who);
      if (isPlaceChosen(where)) {
        mustExist(who, where, to);
        rebook(days, where, change);
      }
      const others = modify(who, person, days, asked, chosen, change);
      change.save();
      others();
    });
  },
  'ADMIN.BATCHACTION.REASSIGN_LABOR_LEVELS': (asked, who) => {
    mustHave(who, 'TIMECARD', 'edit');
    const [from, to] = daysAsked(who, asked);
    const where = workDetailsOf(asked);
    if (!isPlaceChosen(where)) decline(who, texts.place);
    mustExist(who, where, to);
    return changeEach(who, asked, (person) => {
      const change = new CardChange(who, person);
      rebook(workIn(who, person, from, to), where, change);
      change.save();
    });
  },

  'ADMIN.BATCHACTION.ADD_PAYADJUSTMENT': ({ RequestID, UserIDs, ...adjustment }, who) => {
    mustHave(who, 'PAYADJUSTMENTS', 'add');
    return changeEach(who, { RequestID, UserIDs }, (person) =>
      personAdjustmentHandlers.ADDPAYADJUSTMENTDATA(
        { ...adjustment, EmployeeID: userIdOf(person) },
        who,
        {},
      ),
    );
  },
  'ADMIN.BATCHACTION.DELETE_PAYADJUSTMENT': ({ PayAdjustmentID, Note, ...asked }, who) => {
    mustHave(who, 'PAYADJUSTMENTS', 'delete');
    const { book } = who;
    const [from, to] = daysAsked(who, asked);
    return changeEach(who, asked, (person) => {
      const meant = adjustmentsOf(person, book).filter(
        ({ PayAdjustmentID: type, PayAdjustmentDate }) => {
          // With `PayAdjustmentID` 0, payouts of time off aren't deleted, as this would also give
          // back the hours.
          const isOfType = PayAdjustmentID === 0 ? type !== buyoutTypeId : type === PayAdjustmentID;
          return isOfType && from <= dayIn(PayAdjustmentDate!) && dayIn(PayAdjustmentDate!) <= to;
        },
      );
      if (meant.length === 0) decline(who, texts.noAdjustments);
      mustBeOpen(
        who,
        person,
        meant.map(({ PayAdjustmentDate }) => dayIn(PayAdjustmentDate!)),
      );
      for (const { PayAdjustmentDataID } of meant)
        personAdjustmentHandlers.DELETEPAYADJUSTMENTDATA(
          { EmployeeID: userIdOf(person), PayAdjustmentDataID, Note },
          who,
          {},
        );
    });
  },

  'ADMIN.BATCHACTION.DELETE_TIME_CARDS': ({ Note, ...asked }, who) => {
    mustHave(who, 'TIMECARD', 'delete');
    const { book } = who;
    const [from, to] = daysAsked(who, asked);
    return changeEach(who, asked, (person) => {
      const change = new CardChange(who, person);
      let isEmpty = true;
      for (const day of workedDaysOf(person, book, from, to)) {
        // Only deletes time off that was entered in the time card. Requested time off is deleted
        // with its request.
        const typed = entriesOf(day, person, book).filter(({ id }) => enteredDaysOff(book).has(id));
        if (day.worked.length > 0 || day.isMissed) change.draft.clear(day.day);
        if (typed.length > 0) change.remove({ day, entries: typed });
        isEmpty &&= typed.length === 0 && day.worked.length === 0 && !day.isMissed;
      }
      if (isEmpty) decline(who, texts.empty);
      change.save(Note);
    });
  },
  'ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS': ({ ActionType, EffectiveDate, ...asked }, who) => {
    mustHave(who, 'CANEDITLOCKEDTIMECARDS', 'edit');
    const { book } = who;
    const until = dateAsked(who, EffectiveDate);
    if (until > book.today) decline(who, texts.future);
    const address = addressAsked(who, asked);
    const isClosing = ActionType === 'CLOSE';
    const answer = changeEach(who, asked, (person) => {
      const { closed, locked } = closedUntil(person, book);
      if (until <= closed) decline(who, texts.closed);
      if (!isClosing && until <= locked) decline(who, texts.locked);
      if (
        isClosing &&
        book.mayLackPunch(person) &&
        workedDaysOf(person, book, addDays(closed, 1), until).some(hasMissingPunch)
      )
        decline(who, texts.missing);
      lay(person, { closed: isClosing ? until : closed, locked: laterDay(until, locked) }, book);
    });
    return sendBatchOutcome(
      book,
      address,
      isClosing ? 'Time cards were closed' : 'Time cards were locked',
      answer,
    );
  },
  'ADMIN.BATCHACTION.OPEN_TIMECARDS': (
    { EffectiveDate, LockThisTimeCardAfterOpening, ...asked },
    who,
  ) => {
    mustHave(who, 'CANEDITLOCKEDTIMECARDS', 'edit');
    const { book } = who;
    const before = addDays(dateAsked(who, EffectiveDate), -1);
    const address = addressAsked(who, asked);
    const answer = changeEach(who, asked, (person) => {
      const { closed, locked } = closedUntil(person, book);
      if (before >= (LockThisTimeCardAfterOpening ? closed : locked)) decline(who, texts.open);
      const earlier = (day: Day) => (day < before ? day : before);
      lay(
        person,
        {
          closed: earlier(closed),
          locked: LockThisTimeCardAfterOpening ? locked : earlier(locked),
        },
        book,
      );
    });
    return sendBatchOutcome(book, address, 'Time cards were opened', answer);
  },

  'ADMIN.BATCHACTION.FORECAST_TIMECARDS': (asked, who) => {
    mustHave(who, 'TIMECARD', 'edit');
    const { book } = who;
    const days = daysFrom(...daysAsked(who, asked, mostForecast)).filter((day) => day > book.today);
    const address = addressAsked(who, asked);
    const answer = changeEach(who, asked, (person) => {
      if (!hasForecastPolicy(person)) decline(who, texts.policy);
      const planned = days.filter((day) => book.roster.expected(person, day).length > 0);
      if (planned.length === 0) decline(who, texts.noPlan);
      for (const day of planned) forecastDays(book, person.weid).add(day);
    });
    return sendBatchOutcome(book, address, 'Time cards were forecast', answer);
  },
  // Nothing to do here, as hours are always calculated from the punches.
  'ADMIN.BATCHACTION.REPROCESS_TIMECARDS': (asked, who) => {
    mustHave(who, 'TIMECARD', 'edit');
    const { book } = who;
    const [from, to] = daysAsked(who, asked, mostReprocessed);
    const { first, last } = reprocessableRange(book.today);
    if (from < first || to > last) decline(who, texts.future);
    const address = addressAsked(who, asked);
    const answer = changeEach(who, asked, (person) => mustBeOpen(who, person, [from]));
    return sendBatchOutcome(book, address, 'Your time cards are recalculated', answer);
  },
};
