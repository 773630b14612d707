import type { World } from '@vandrel/sandbox/world';
import { punchTypes } from '../src/codes/codes';
import { workDetailsOf } from '../src/labor-levels/labor-levels';
import type { EmployeeOperations } from '../src/operations/employee';
import { administratorIdOf } from './administrators';
import { own, type TimeHandlers } from './handlers';
import { chosenFigures } from './hub';
import { addPunch, nextPunch, prompts } from './punching';
import { featuresOf, policyOf, preferenceOf, timeUserOf } from './settings';
import { transferAfterwards } from './time-card';

export const employee = (world: World): TimeHandlers<EmployeeOperations> => ({
  'EMPLOYEE.TIMEUSER.GET_TIMEUSER': (_, who) => {
    const isAdministrator = who.user.kind === 'admin' || who.user.kind === 'advisor';
    if (!who.person && isAdministrator) return { UserID: administratorIdOf(who.user, world) };
    return timeUserOf(own(who), who.book.today, who.book.company, world);
  },
  'EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT': (_, who) => ({
    ...preferenceOf(who.person, who.book.company),
    ...chosenFigures(who),
  }),
  'EMPLOYEE.PAYROLLPOLICY.GET_PAYROLL_POLICY': (_, { book }) => policyOf(book.today, book.company, world),
  'EMPLOYEE.FEATUREASSIGNMENT.GET_CUSTOMER_FEATURE_ASSIGNMENTS': (_, { book }) => ({
    value: featuresOf(book.company).map((FeatureType) => ({ FeatureType })),
  }),

  'EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS': (_, who) => {
    const { book } = who;
    const person = own(who);
    const { status, last, shift } = book.standing(person);
    return {
      ...book.nameOf(person),
      StatusType: status,
      TransactionUTCDateTime: last ? new Date(last.at).toISOString() : null,
      TransactionDateTime: last ? book.wallClock(last.at) : null,
      ...workDetailsOf((shift && last) || book.laborLevels.usualFor(person)),
      ScheduledLLDetailID1: null,
      ScheduledLaborLevelDetailID: null,
      ScheduledLLDetailID14: null,
      ScheduledLLDetailID15: null,
    };
  },
  'EMPLOYEE.STATUSBOARD.GET_STATUS_BOARD': (_, { book }) => ({
    value: book.people.map((person) => {
      const { status, last } = book.standing(person);
      return {
        ...book.nameOf(person),
        StatusType: status,
        TransactionDateTime: last ? book.wallClock(last.at) : null,
        HomeOrgDisplayName: book.laborLevels.homeOf(person).DetailName,
      };
    }),
  }),

  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE': ({ EffectiveDate }, who) => ({
    value: who.book.laborLevels.assignmentsOf(own(who), EffectiveDate.slice(0, 10)),
  }),
  'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE': (_, { book }) => ({
    value: book.laborLevels.hierarchy,
  }),

  'EMPLOYEE.PUNCH.ADD_PUNCH': (punch, who) =>
    punch.PostShiftTransactionDatetime ? transferAfterwards(punch, who, world) : addPunch(punch, who),
  'EMPLOYEE.PUNCH.GET_NEXT_LOGICAL_TRANSACTION_TYPE': ({ StatusType }, who) => {
    const { shift } = who.book.standing(own(who));
    return { value: nextPunch(StatusType, shift?.punches.some(({ type }) => type === punchTypes.BEGIN_MEAL) ?? false) };
  },
  'EMPLOYEE.PUNCHPROMPT.GET_PUNCH_PROMPTS': () => ({ value: [...prompts] }),
  'EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS': ({ StartDateTime, EndDateTime }, who) => ({
    value: who.book.paidOn(own(who), StartDateTime.slice(0, 10), EndDateTime.slice(0, 10)),
  }),
});
