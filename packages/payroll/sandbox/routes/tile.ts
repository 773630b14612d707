import { dayOf, yearOf } from '@vandrel/core/day';
import { type Routes, refuse, sandboxOnly } from '@vandrel/sandbox/area';
import { sortBy } from 'es-toolkit';
import type {
  PayrollTilePayPeriod,
  ReleaseAnswer,
  TileHold,
  UpcomingDate,
} from '../../src/records/records';
import { figureToSend, zero } from '../amounts';
import { holdIds, holdsOf, waitsForRelease } from '../holds';
import { bankHolidays, lastBankingDay, otlDeadline } from '../holidays';
import { message, type Refusal } from '../messages';
import type { KeptPayPeriod } from '../pay-periods';
import { describedIn, isOpen, isReleased, isScheduled } from '../pay-periods';
import { canSeePay, maySubmit } from '../rights';
import { cashBreakdownFor } from '../totals';
import { type AreaRequest, change, contentAnswer, payPeriodOf } from './requests';

const holdTypes: Readonly<Record<number, NonNullable<TileHold['type']>>> = {
  [holdIds.unpaidInvoice]: 'INVOICE',
  [holdIds.waitsForRelease]: 'RELEASE',
};
const wireHold: Refusal = { id: 'HOLD205' };

function tileHolds(payPeriod: KeptPayPeriod, { book, world, language }: AreaRequest): TileHold[] {
  if (payPeriod.payPeriodStatusType.id !== 'SUBMITTED') return [];
  const { payrollHolds, wireTransfer } = holdsOf(book, payPeriod, world.now(), language);
  const holds = payrollHolds.map(
    ({ id, message: text }): TileHold => ({ type: holdTypes[id] ?? 'REVIEW', message: text }),
  );
  if (wireTransfer) holds.push({ type: 'WIRE', message: message(wireHold, language).messageText });
  return sortBy(holds, [({ type }) => ['INVOICE', 'RELEASE', 'WIRE', 'REVIEW'].indexOf(type!)]);
}

/**
 * Returns a payroll for the dashboard's tile. Problems are included only for companies in the beta
 * test, while the payroll can still be changed.
 */
function tilePayPeriod(payPeriod: KeptPayPeriod, asked: AreaRequest): PayrollTilePayPeriod {
  const { frequencyType, payPeriodStatusType, description, submitDateTime, hasTimeDelay } =
    describedIn(asked.language, payPeriod);
  const features = asked.request.headers.get('x-vndl-beta-features')?.split(',') ?? [];
  return {
    payPeriodId: Number(payPeriod.primaryId.entityKey),
    payPeriodStatusId: payPeriodStatusType.id,
    description,
    checkDate: payPeriod.checkDate.day,
    startDate: payPeriod.startDate.day,
    endDate: payPeriod.endDate.day,
    ...sandboxOnly({ submitDateTime, holds: tileHolds(payPeriod, asked) }),
    hasTimeDelay: payPeriodStatusType.id === 'SUBMITTED' && hasTimeDelay,
    hasInsights:
      features.includes('PAYROLL_INSIGHTS') &&
      isOpen(payPeriod) &&
      asked.book.health.insights().length > 0,
    ...(frequencyType && {
      frequencyId: frequencyType.id,
      frequency: frequencyType.name,
      frequencyOrder: 1,
    }),
  };
}

function visibleCashRequired(
  payPeriod: KeptPayPeriod,
  asked: AreaRequest,
): Pick<PayrollTilePayPeriod, 'totalCashRequired'> {
  const { total } = cashBreakdownFor(asked.book, payPeriod);
  return canSeePay(asked) && zero.isLessThan(total)
    ? { totalCashRequired: figureToSend(total) }
    : {};
}

/** The data for the payroll tile on the dashboard. */
export const tileRoutes: Routes<'payroll'> = {
  /** Returns the next payroll that isn't finished. A submitted one stays until it is paid. */
  'GET /intelligentpayroll-rem/payrolltile/:caid': (asked) => {
    const { book, company } = asked;
    const { today } = company;
    // True for an empty payroll outside the schedule whose check date has passed. The company had
    // no bonuses, so the next payroll is shown.
    const isPassedOver = (one: KeptPayPeriod) =>
      !isScheduled(one) && one.checkCount === 0 && isOpen(one) && one.checkDate.day < today;
    const isCurrent = (one: KeptPayPeriod) =>
      !isReleased(one) || (book.submissions.has(one) && one.checkDate.day >= today);
    const current = book.payPeriods.find((one) => isCurrent(one) && !isPassedOver(one));
    return contentAnswer({
      payPeriods: current
        ? [{ ...tilePayPeriod(current, asked), ...visibleCashRequired(current, asked) }]
        : [],
    });
  },
  'GET /intelligentpayroll-rem/upcomingpayrolls/:caid': (asked) => {
    const others = asked.book.payPeriods.filter(
      (one) => isOpen(one) && one.primaryId.entityKey !== asked.parameters['excludePK'],
    );
    return contentAnswer({ payPeriods: others.map((one) => tilePayPeriod(one, asked)) });
  },
  /** Returns the previous payrolls, latest first. */
  'GET /intelligentpayroll-rem/previouspayrolls/:caid': (asked) =>
    contentAnswer({
      payPeriods: asked.book.payPeriods
        .filter(isReleased)
        .toReversed()
        .map((one) => tilePayPeriod(one, asked)),
    }),

  'GET /intelligentpayroll-rem/companies/:caid/calendar/upcoming-dates': ({
    company: { today },
  }) => {
    const year = yearOf(today);
    const dates = [year - 1, year, year + 1].flatMap((eachYear) => [
      ...bankHolidays(eachYear).map(
        ({ name, observedOn }): UpcomingDate => ({
          name,
          dateType: 'HOLIDAY',
          actualDate: dayOf(observedOn),
        }),
      ),
      ...([1, 2, 3, 4] as const).flatMap((quarter): UpcomingDate[] => [
        {
          name: `Q${quarter}_DEADLINE`,
          dateType: 'QUARTER_DEADLINE',
          actualDate: dayOf(lastBankingDay(eachYear, quarter)),
        },
        {
          name: `Q${quarter}_OTL_DEADLINE`,
          dateType: 'OTL_DEADLINE',
          actualDate: dayOf(otlDeadline(eachYear, quarter)),
        },
      ]),
    ]);
    return contentAnswer(
      sortBy(dates, ['actualDate']).filter(({ actualDate }) => actualDate! >= today),
    );
  },

  'POST /payroll_gen2-rem/payrolls/release': change((asked): ReleaseAnswer => {
    const { book, user, world, language } = asked;
    if (!maySubmit(user)) return refuse(403);
    const payPeriod = payPeriodOf(asked) ?? refuse(404);
    if (isReleased(payPeriod)) return { messages: [] };
    const { payrollHolds } = holdsOf(book, payPeriod, world.now(), language);
    // A payroll under review by the firm's staff can't be released by other users.
    const staffReview = payrollHolds.find(({ id }) => id === holdIds.staffReview);
    if (staffReview || !waitsForRelease(book, payPeriod)) {
      const hold = staffReview ?? payrollHolds[0];
      const messageText = hold?.message ?? message({ id: 'RELEASE116' }, language).messageText;
      return { messages: [{ messageId: 'RELEASE116', messageText, status: 'CRITICAL_ERROR' }] };
    }
    payPeriod.payPeriodStatusType.id = 'RELEASED';
    return { messages: [] };
  }),
};
