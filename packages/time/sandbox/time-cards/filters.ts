import { sandboxOnly } from '@vandrel/sandbox/area';
import type { TimeCardFilterOperations } from '../../src/operations/time-card-filters';
import { requestedRange, type TimeHandlers } from '../handlers';
import { bookForAdmin, byName, mustBeAdministrator } from '../people/administrators';
import { employmentOf, filterPeople } from '../people/status-board';
import { timeOffTypes } from '../time-off/ledger';
import { cardsOf, hasException, isUnapproved } from './cards';
import { hasMissingPunch } from './worked-stretches';

export const timeCardFilterHandlers: TimeHandlers<TimeCardFilterOperations> = {
  'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST': ({ fromDate, toDate, filterID }, context) => {
    const book = bookForAdmin(context);
    const [from, to] = requestedRange(context, fromDate, toDate);
    const people = filterPeople(context, {
      UserSearchString: '',
      CustomFilterIDs: filterID ? [filterID] : [],
    });
    return {
      Employees: cardsOf(byName(people, context.language), from, to, book).map((card) => ({
        ...book.nameOf(card.person),
        Status: employmentOf(card.person),
        LLDetailIDs: book.laborLevels
          .pathTo(book.laborLevels.homeOf(card.person).LLDetailID)
          .map(({ LLDetailID }) => LLDetailID),
        HasMissingPunches: card.days.some(hasMissingPunch),
        HasExceptions: card.days.some(hasException),
        HasTimeCardData: card.days.length > 0,
        ...sandboxOnly({ IsUnapproved: isUnapproved(card, context) }),
      })),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL': (_, context) => ({
    value: bookForAdmin(context).laborLevels.allDetails(),
  }),
  'ADMIN.TIMETRACK.PAYROLLPOLICY.GET_PAYROLL_POLICIES': (_, context) => ({
    PayrollPolicies: [
      {
        PayrollPolicyID: 1,
        PayrollPolicyName:
          bookForAdmin(context).company.pays === 'BI_WEEKLY' ? 'Every two weeks' : 'Weekly',
      },
    ],
  }),
  GETALLTIMEOFFPAYTYPES: (_, context) => {
    mustBeAdministrator(context);
    return {
      TimeOffPolicyTypes: timeOffTypes.map(({ id, name }) => ({
        PayTypeID: id,
        PayTypeName: name[context.language],
      })),
    };
  },
};
