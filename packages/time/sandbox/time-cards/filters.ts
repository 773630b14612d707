import { sandboxOnly } from '@vandrel/sandbox/area';
import type { TimeCardFilterOperations } from '../../src/operations/time-card-filters';
import { rangeAsked, type TimeHandlers } from '../handlers';
import { bookForAdmin, byName } from '../people/administrators';
import { employmentOf, filterPeople } from '../people/status-board';
import { timeOffTypes } from '../time-off/ledger';
import { cardsOf, hasException, isUnapproved } from './cards';
import { hasMissingPunch } from './worked-stretches';

export const timeCardFilterHandlers: TimeHandlers<TimeCardFilterOperations> = {
  'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST': ({ fromDate, toDate, filterID }, who) => {
    const book = bookForAdmin(who);
    const [from, to] = rangeAsked(who, fromDate, toDate);
    const people = filterPeople(who, {
      UserSearchString: '',
      CustomFilterIDs: filterID ? [filterID] : [],
    });
    return {
      Employees: cardsOf(byName(people, who.language), from, to, book).map((card) => ({
        ...book.nameOf(card.person),
        Status: employmentOf(card.person),
        LLDetailIDs: book.laborLevels
          .pathTo(book.laborLevels.homeOf(card.person).LLDetailID)
          .map(({ LLDetailID }) => LLDetailID),
        HasMissingPunches: card.days.some(hasMissingPunch),
        HasExceptions: card.days.some(hasException),
        HasTimeCardData: card.days.length > 0,
        ...sandboxOnly({ IsUnapproved: isUnapproved(card, who) }),
      })),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL': (_, who) => ({
    value: bookForAdmin(who).laborLevels.all(),
  }),
  'ADMIN.TIMETRACK.PAYROLLPOLICY.GET_PAYROLL_POLICIES': (_, who) => ({
    PayrollPolicies: [
      {
        PayrollPolicyID: 1,
        PayrollPolicyName:
          bookForAdmin(who).company.pays === 'BI_WEEKLY' ? 'Every two weeks' : 'Weekly',
      },
    ],
  }),
  GETALLTIMEOFFPAYTYPES: (_, who) => ({
    TimeOffPolicyTypes:
      bookForAdmin(who) &&
      timeOffTypes.map(({ id, name }) => ({ PayTypeID: id, PayTypeName: name[who.language] })),
  }),
};
