import type { Day } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { punchTypes } from '../../src/codes/codes';
import type { EmployeeOperations } from '../../src/operations/employee';
import type { TimeBook } from '../book';
import { ownPersonOf, type TimeHandlers } from '../handlers';
import { addPunch, nextPunch, promptsIn } from '../punches/punching';
import { usualWorkDetails } from '../schedules/planned-shift';
import { featuresOf, payrollPolicyOn, preferenceOf, timeUserOf } from '../settings';
import { transferAfterwards } from '../time-cards/own';
import { dayIn } from '../wall-clock';
import { administratorIdOf } from './administrators';
import { overviewChoicesOf } from './hub';
import { workDetailsOf } from './labor-levels';

/**
 * Returns the unit in which the employee is scheduled. `null` if the schedule has none, and 0 for
 * unassigned.
 */
function scheduledUnitOf(
  person: Person,
  { roster, laborLevels, now, wallClock }: TimeBook,
  day: Day,
) {
  const shifts = roster.shiftsOn(person, day);
  const shift = shifts.find(({ end }) => end > wallClock(now)) ?? shifts.at(-1);
  const workDetails = shift?.workDetails ?? usualWorkDetails;
  const idOrNull = (id: number) => (id === 0 ? null : Math.max(id, 0));
  const unit = idOrNull(workDetails.LaborLevelDetailID);
  return {
    ScheduledLLDetailID1: unit && laborLevels.detailsOf(unit).LLDetailID1,
    ScheduledLaborLevelDetailID: unit,
    ScheduledLLDetailID14: idOrNull(workDetails.JobCostingDetailID),
    ScheduledLLDetailID15: idOrNull(workDetails.LaborDistributionDetailID),
  };
}

export const employeeHandlers: TimeHandlers<EmployeeOperations> = {
  'EMPLOYEE.TIMEUSER.GET_TIMEUSER': (_, context) => {
    const isAdministrator = context.user.kind === 'admin' || context.user.kind === 'advisor';
    if (!context.person && isAdministrator)
      return { UserID: administratorIdOf(context.user, context.book) };
    return timeUserOf(ownPersonOf(context), context.book);
  },
  'EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT': (_, context) => ({
    ...preferenceOf(context.person, context.book.company),
    ...overviewChoicesOf(context),
  }),
  'EMPLOYEE.PAYROLLPOLICY.GET_PAYROLL_POLICY': (_, { book }) => payrollPolicyOn(book.today, book),
  'EMPLOYEE.FEATUREASSIGNMENT.GET_CUSTOMER_FEATURE_ASSIGNMENTS': (_, { book }) => ({
    value: featuresOf(book.company).map((FeatureType) => ({ FeatureType })),
  }),

  'EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS': (_, context) => {
    const { book } = context;
    const person = ownPersonOf(context);
    const { status, lastPunch, shift } = book.punchStatusOf(person);
    return {
      ...book.nameOf(person),
      StatusType: status,
      TransactionUTCDateTime: lastPunch ? new Date(lastPunch.at).toISOString() : null,
      ...sandboxOnly({
        TransactionDateTime: lastPunch ? book.wallClock(lastPunch.at) : null,
        ...workDetailsOf((shift && lastPunch) || book.laborLevels.defaultPlaceOf(person)),
      }),
      ...scheduledUnitOf(person, book, shift?.day ?? book.today),
    };
  },
  'EMPLOYEE.STATUSBOARD.GET_STATUS_BOARD': (_, { book, user, person: reader }) => {
    // Former and future employees don't see any colleagues.
    const colleagues = reader || user.weid === undefined ? book.people : [];
    const value = colleagues.map((person) => {
      const { status, lastPunch } = book.punchStatusOf(person);
      return {
        ...book.nameOf(person),
        StatusType: status,
        TransactionDateTime: lastPunch ? book.wallClock(lastPunch.at) : null,
        HomeOrgDisplayName: book.laborLevels.homeOf(person).DetailName,
      };
    });
    return { value };
  },

  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE': ({ EffectiveDate }, context) => ({
    value: context.book.laborLevels.assignmentsOf(ownPersonOf(context), dayIn(EffectiveDate)),
  }),
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE': (_, { book }) => ({
    value: book.laborLevels.hierarchy,
  }),

  'EMPLOYEE.PUNCH.ADD_PUNCH': (punch, context) =>
    punch.PostShiftTransactionDatetime
      ? transferAfterwards(punch, context)
      : addPunch(punch, context),
  'EMPLOYEE.PUNCH.GET_NEXT_LOGICAL_TRANSACTION_TYPE': ({ StatusType }, context) => {
    const { shift } = context.book.punchStatusOf(ownPersonOf(context));
    const hasEaten = shift?.punches.some(({ type }) => type === punchTypes.BEGIN_MEAL) ?? false;
    return { value: nextPunch(StatusType, hasEaten) };
  },
  'EMPLOYEE.PUNCHPROMPT.GET_PUNCH_PROMPTS': (_, { language }) => ({ value: promptsIn(language) }),
  'EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS': ({ StartDateTime, EndDateTime }, context) => ({
    value: context.book.paidSecondsBetween(
      ownPersonOf(context),
      dayIn(StartDateTime),
      dayIn(EndDateTime),
    ),
  }),
};
