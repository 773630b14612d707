import type { Person } from '@vandrel/sandbox/world';
import { jobCostingLevel, laborDistributionLevel } from '../../src/codes/codes';
import type { BatchEmployeeFilter, ManyPeopleOperations } from '../../src/many-people/records';
import type { RequestContext, TimeHandlers } from '../handlers';
import { adjustmentTypesFor, buyoutTypeId } from '../pay-adjustments/own';
import { bookForAdmin, byName, canSeePay, visiblePeople } from '../people/administrators';
import { hasRight, mustHaveRight } from '../people/rights';
import { employmentOf, filterPeople } from '../people/status-board';
import { userIdOf } from '../schedules/usual';
import { timeUserOf } from '../settings';
import { hasForecastPolicy } from '../time-cards/forecasts';
import { ruleGroups } from '../time-cards/points';
import { differentials } from '../time-cards/shift-differentials';
import { timeOffTypes } from '../time-off/ledger';
import { dayIn, midnightWallClock } from '../wall-clock';
import { outcomeOf } from './batch';
import { reprocessableRange } from './cards';
import { modifiersForMany } from './modifiers';

type Mine = Pick<
  ManyPeopleOperations,
  | 'GETEMPLOYEES'
  | 'GETEMPLOYEELIST'
  | 'GETJCLDASSIGNMENTINFO'
  | 'GETTIMEOFFBALANCESFORMULTIPLEEMPLOYEES'
  | 'ADMIN.BATCHACTION.GET_OPTIONS'
  | 'ADMIN.BATCHACTION.GET_OUTCOME'
>;

const payrollPolicy = 1;
function filteredPeople(
  context: RequestContext,
  filter: BatchEmployeeFilter = {},
): readonly Person[] {
  const {
    SelectedCustomFilterID: custom,
    SelectedOrganizationIDs: units = [],
    SelectedPayrollPolicyIDs: policies = [],
  } = filter;
  if (policies.length > 0 && !policies.includes(payrollPolicy)) return [];
  return filterPeople(context, {
    UserSearchString: '',
    LLDetailIDs: units.map(Number),
    CustomFilterIDs: custom ? [custom] : [],
  });
}

export const batchPeopleHandlers: TimeHandlers<Mine> = {
  GETEMPLOYEES: ({ ShowOnlyEmployeesAssignedToForecastPolicy: isForecast }, context) => {
    mustHaveRight(context, 'TIMECARD', 'view');
    const { book } = context;
    const people = visiblePeople(context).filter(
      (person) => !isForecast || hasForecastPolicy(person),
    );
    return {
      EmployeeList: byName(people, context.language).map((person) => {
        const { TimeCardClosedThru, TimeCardLockedThru } = timeUserOf(person, book);
        const HomeOrgDisplayName = book.laborLevels.homeOf(person).DetailName;
        return {
          ...book.nameOf(person),
          Status: employmentOf(person),
          HomeOrgDisplayName,
          TimeCardClosedThru,
          TimeCardLockedThru,
        };
      }),
    };
  },
  GETEMPLOYEELIST: (
    { SelectedDate, PayTypeID, AnchorPointValidation, ReturnHomeOrgs, Filter },
    context,
  ) => {
    // Also allowed for users who schedule time off but can't see balances.
    if (!hasRight(context, 'TIMEOFF_REQUEST', 'edit'))
      mustHaveRight(context, 'TIMEOFF_TAB', 'view');
    const { book } = context;
    const day = dayIn(SelectedDate);
    const isAsked = (person: Person) =>
      book.timeOff
        .typesOf(person, day)
        .filter(({ id }) => PayTypeID === 0 || id === PayTypeID)
        .some(
          (type) =>
            !AnchorPointValidation ||
            (day > book.timeOff.since && book.timeOff.accrualOn(person, type, day) !== 'unlimited'),
        );
    return {
      EmployeeList: byName(filteredPeople(context, Filter).filter(isAsked), context.language).map(
        (person) => ({
          ...book.nameOf(person),
          ...(ReturnHomeOrgs && { HomeOrgDisplayName: book.laborLevels.homeOf(person).DetailName }),
        }),
      ),
    };
  },
  GETTIMEOFFBALANCESFORMULTIPLEEMPLOYEES: ({ UserIDs, PayTypeID }, context) => {
    mustHaveRight(context, 'TIMEOFF_TAB', 'view');
    const { timeOff, today } = context.book;
    const wantedIds = new Set(UserIDs);
    const balances = visiblePeople(context).flatMap((person) => {
      const type =
        wantedIds.has(userIdOf(person)) &&
        timeOff.typesOf(person, today).find(({ id }) => id === PayTypeID);
      return type ? [[userIdOf(person), timeOff.balance(person, type, today)]] : [];
    });
    return { TimeOffBalances: Object.fromEntries(balances) };
  },
  GETJCLDASSIGNMENTINFO: (_, context) => {
    const levels = new Set(
      bookForAdmin(context)
        .laborLevels.allDetails()
        .map(({ OrdinalPosition }) => OrdinalPosition),
    );
    return {
      isJCProductActive: levels.has(jobCostingLevel),
      isLDProductActive: levels.has(laborDistributionLevel),
    };
  },
  'ADMIN.BATCHACTION.GET_OPTIONS': (_, context) => {
    const { today } = bookForAdmin(context);
    const { language, book } = context;
    const { firstDay, lastDay } = reprocessableRange(today);
    return {
      NonWorkTypes: timeOffTypes.map(({ id, name }) => ({
        PayTypeId: id,
        PayTypeName: name[language],
      })),
      // Payouts of time off aren't included, as they differ from person to person.
      PayAdjustmentTypes: adjustmentTypesFor({ person: undefined, language, book })
        .filter(({ PayAdjustmentID }) => PayAdjustmentID !== buyoutTypeId)
        .map(
          ({
            PayAdjustmentID,
            PayAdjustmentName,
            UnitLabel,
            UseFormula,
            PayPerUnit,
            UseEmpPayRate,
            OperatorType,
            IsDeduction,
          }) => ({
            PayAdjustmentID,
            PayAdjustmentName,
            UnitLabel,
            UseFormula,
            UseEmpPayRate,
            OperatorType,
            IsDeduction,
            PayPerUnit: canSeePay(context) ? PayPerUnit : null,
          }),
        ),
      ModifiersList: modifiersForMany(context),
      PointsTrackingRules: ruleGroups(context),
      ShiftDifferentials: differentials.map(({ id, name }) => ({
        ShiftDiffPolicyDetailID: id,
        Name: name[language],
      })),
      MinStartDate: midnightWallClock(firstDay),
      MaxStartDate: midnightWallClock(lastDay),
      MaxEndDate: midnightWallClock(lastDay),
    };
  },
  'ADMIN.BATCHACTION.GET_OUTCOME': ({ RequestID }, context) => ({
    Outcome: outcomeOf(context, RequestID) ?? null,
  }),
};
