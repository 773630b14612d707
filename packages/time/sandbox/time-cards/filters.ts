import { ours } from '@vandrel/sandbox/area';
import type { TimeCardFilterOperations } from '../../src/operations/time-card-filters';
import { rangeAsked, type TimeHandlers } from '../handlers';
import { bookFor, byName } from '../people/administrators';
import { employmentOf, peopleAsked } from '../people/status-board';
import { timeOffTypes } from '../time-off/ledger';
import { cardsOf, hasException, isUnapproved } from './cards';
import { missesPunch } from './worked-stretches';

export const timeCardFilters: TimeHandlers<TimeCardFilterOperations> = {
  'ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST': ({ fromDate, toDate, filterID }, who) => {
    const book = bookFor(who);
    const [from, to] = rangeAsked(who, fromDate, toDate);
    const people = peopleAsked(who, { UserSearchString: '', CustomFilterIDs: filterID ? [filterID] : [] });
    return {
      Employees: cardsOf(byName(people, who.language), from, to, book).map((card) => ({
        ...book.nameOf(card.person),
        Status: employmentOf(card.person),
        LLDetailIDs: book.laborLevels.pathTo(book.laborLevels.homeOf(card.person).LLDetailID).map(({ LLDetailID }) => LLDetailID),
        HasMissingPunches: card.days.some(missesPunch),
        HasExceptions: card.days.some(hasException),
        HasTimeCardData: card.days.length > 0,
        ...ours({ IsUnapproved: isUnapproved(card, who) }),
      })),
    };
  },
  'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL': (_, who) => ({ value: bookFor(who).laborLevels.all() }),
  'ADMIN.TIMETRACK.PAYROLLPOLICY.GET_PAYROLL_POLICIES': (_, who) => ({
    PayrollPolicies: [
      {
        PayrollPolicyID: 1,
        PayrollPolicyName: bookFor(who).company.pays === 'BI_WEEKLY' ? 'Every two weeks' : 'Weekly',
      },
    ],
  }),
  GETALLTIMEOFFPAYTYPES: (_, who) => ({
    TimeOffPolicyTypes: bookFor(who) && timeOffTypes.map(({ id, name }) => ({ PayTypeID: id, PayTypeName: name[who.language] })),
  }),
};
