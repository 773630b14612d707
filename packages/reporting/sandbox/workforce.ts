import { addDays, type Day, daysFrom } from '@vandrel/core/day';
import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Company, Person } from '@vandrel/sandbox/world';
import { endOfMonth, lightFormat, parseISO, startOfMonth, subMonths } from 'date-fns';
import { meanBy, range } from 'es-toolkit';
import type { MonthlyTurnover, RecentTurnover } from '../src/records/records';

interface Employment {
  /** Missing if the start isn't known. The person then counts as always employed. */
  from?: Day;
  to?: Day;
}

/** The current and former employees of a company to whom the user has access. */
export class Workforce {
  readonly today: Day;
  readonly people: readonly Person[];
  private readonly employments: readonly Employment[];

  constructor({ world, user }: SandboxUserRequest, company: Company) {
    const book = world.book('people', company);
    const isAccessible = (person: Person) => isInAccessGroup(user, company, person);
    this.today = book.today;
    this.people = company.people.filter(isAccessible);
    const formerPeople = company.inactivePeople.filter(
      (person) => book.factsOf(person).lastDay && isAccessible(person),
    );
    this.employments = [...this.people, ...formerPeople].map((person) => {
      const { hireDate, lastDay } = book.factsOf(person);
      return { from: hireDate, to: lastDay };
    });
  }

  recentTurnover(): RecentTurnover {
    const from = addDays(this.today, -29);
    const averageHeadcount = meanBy(daysFrom(from, this.today), (day) => this.headcountOn(day));
    return {
      averageHeadcount,
      endingHeadcount: this.headcountOn(this.today),
      turnoverRatio: ratio(this.leaverCount(from, this.today), averageHeadcount),
    };
  }

  /** The current month ends today. */
  monthlyTurnover(): Required<MonthlyTurnover>[] {
    return range(11, -1, -1).map((monthsAgo) => {
      const month = subMonths(parseISO(this.today), monthsAgo);
      const first = dayOf(startOfMonth(month));
      const last = monthsAgo === 0 ? this.today : dayOf(endOfMonth(month));
      const firstCount = this.headcountOn(first);
      const count = this.headcountOn(last);
      return {
        month: first.slice(0, 7),
        count,
        turnover: ratio(this.leaverCount(first, last), (firstCount + count) / 2),
      };
    });
  }

  private headcountOn = (day: Day) =>
    this.employments.filter(({ from = day, to = day }) => from <= day && day <= to).length;
  private leaverCount = (first: Day, last: Day) =>
    this.employments.filter(({ to }) => to !== undefined && first <= to && to <= last).length;
}

const dayOf = (date: Date): Day => lightFormat(date, 'yyyy-MM-dd');
const ratio = (part: number, whole: number) => (whole > 0 ? part / whole : 0);
