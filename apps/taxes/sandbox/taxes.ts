import { isDay } from '@vandrel/core/day';
import { area, forAnybody, forUser, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import { itemStatuses, penaltyBeta, taxApps, taxSwitches } from '../src/shared/codes';
import { TaxBook } from './book';
import type { Quarter } from './checklist';
import { quarters, upcomingDates } from './dates';
import { occupations } from './occupations';
import { forEditors, forViewers, taxAppDefaults } from './requests';

type AreaRequest = SandboxRequest<'taxes'>;

function quarterIn({ parameters }: AreaRequest): Quarter | undefined {
  const year = Number(parameters['year']);
  const quarter = Number(parameters['quarter']);
  return Number.isInteger(year) && quarters.some((one) => one === quarter)
    ? { year, quarter }
    : undefined;
}

/** This company doesn't use the penalty tracker yet. */
const withoutPenalties = 'A10088';

const company = '/companytaxes-rem/company/:caid';

export { agencies } from './agencies';

export const taxes = area('taxes', {
  book: (company, world) => new TaxBook(company, world),
  sandboxOnly: ['observedDate', 'period', 'upcomingDates'],
  sometimesMissing: ['amount', 'lastModifiedDate', 'description', 'displayFirstName', 'agencyName'],
  routes: {
    'GET /sandbox/outside/tax-notice': forAnybody(() =>
      outsidePage(
        'Submit a tax notice',
        '<p>Here companies hand in what a tax office has sent them.</p>',
      ),
    ),
    'GET /sandbox/outside/new-york-tax-rules': forAnybody(() =>
      outsidePage(
        'PrompTax',
        '<p>Here New York says who has to take part in its program for large payers.</p>',
      ),
    ),
    'GET /sandbox/outside/middesk': forAnybody(() =>
      outsidePage('Middesk', '<p>Here companies have themselves registered with states.</p>'),
    ),
    [`GET ${company}/tasks`]: forViewers(({ book }) => book.tasks),
    [`GET ${company}/upcomingDates`]: forViewers(({ company: { today, states } }) =>
      upcomingDates(today, states),
    ),
    'GET /companytaxes-rem/occupations': forUser(({ world, user, companies }) =>
      companies.some((one) => world.book('company', one).maySee(user, 'taxCenter'))
        ? occupations()
        : refuse(403),
    ),

    [`GET ${company}/workers/withoutOccupationCode`]: forViewers(
      ({ book }) => book.workers.withoutCode,
    ),
    [`PATCH ${company}/workers/occupationCode`]: forEditors(({ book, body }) =>
      Array.isArray(body?.workers) && body.workers.length > 0
        ? book.workers.giveCode(body)
        : refuse(400, { reason: 'See `CodeGiven`.' }),
    ),
    [`GET ${company}/workers/withoutNumber`]: forViewers(({ book }) => book.workers.withoutNumber),
    [`PUT ${company}/workers/:employeeId/numberReminder`]: forEditors(
      ({ book, body, parameters }) => {
        const person = book.workers.find(parameters['employeeId']) ?? refuse(404);
        return body?.isOn === true
          ? book.workers.remind(person)
          : refuse(400, { reason: 'A reminder can’t be taken back.' });
      },
    ),

    [`GET ${company}/penalties`]: forViewers(({ book, parameters: { since = '' } }) => {
      if (!isDay(since)) return refuse(400, { reason: '`since` is a day, like 2026-03-31.' });
      const penalties = book.penalties.filter(
        ({ createdDate, lastModifiedDate }) => (lastModifiedDate ?? createdDate) >= since,
      );
      return penalties.length > 0 ? { content: { penalties } } : {};
    }),

    [`GET ${company}/checklist/:year/:quarter`]: forViewers((request) => {
      const quarter = quarterIn(request);
      return quarter ? request.book.checklist.itemsOf(quarter, request.language) : refuse(404);
    }),
    [`PUT ${company}/checklist/:year/:quarter/:itemName`]: forEditors((request) => {
      const { book, body, parameters } = request;
      const quarter = quarterIn(request);
      const { itemName = '' } = parameters;
      if (!quarter || !book.checklist.has(itemName)) return refuse(404);
      if (!Object.values<string>(itemStatuses).includes(body?.status))
        return refuse(400, { reason: 'See `itemStatuses`.' });
      if (book.checklist.isClosed(quarter))
        return { id: 'TAXES305', args: [`${quarter.quarter}`, `${quarter.year}`] };
      book.checklist.update(quarter, itemName, body.status);
      return undefined;
    }),
  },
  switches: Object.values(taxSwitches),
  betaTypes: ({ caid, products }) =>
    products.includes('PAYROLL') && caid !== withoutPenalties ? [penaltyBeta.type] : [],
  applications: [
    { ...taxAppDefaults, id: taxApps.checklist, name: 'Tax checklist', es: 'Lista de impuestos' },
    {
      ...taxAppDefaults,
      id: taxApps.occupationCodes,
      name: 'Occupation codes',
      es: 'Códigos de ocupación',
    },
    {
      ...taxAppDefaults,
      id: taxApps.numbers,
      name: 'Missing Social Security numbers',
      es: 'Números de Seguro Social que faltan',
    },
    {
      ...taxAppDefaults,
      id: taxApps.penalties,
      name: 'Penalty tracker',
      es: 'Seguimiento de multas',
    },
  ],
});
