import {
  area,
  forUser,
  onlyIf,
  type Routes,
  refuse,
  type SandboxRequest,
  type SandboxUserRequest,
} from '@vandrel/sandbox/area';
import { type AnswerReshaper, reshapeEnvelope } from '@vandrel/sandbox/other-forms';
import { type Company, worksFor } from '@vandrel/sandbox/world';
import { range, remove, uniqBy } from 'es-toolkit';
import { analyticsProducts, datamarts } from '../src/codes/codes';
import type {
  AnalyticsReadiness,
  BenchmarkValue,
  BestBenchmark,
  LiveReportAnswer,
  LiveReportRows,
  LiveReportTemplate,
  LiveReportView,
  TemplateList,
} from '../src/records/records';
import { averageAge, demographicRowsOf, isDemographic } from './demographics';
import {
  inLanguage,
  liveReportRowsOf,
  sampleTemplates,
  sampleTemplatesOf,
  visibleTemplatesOf,
} from './live-rows';
import { Workforce } from './workforce';

const answer = <Content>(...content: Content[]): LiveReportAnswer<Content> => ({ content });

/** The industries of the companies that have a benchmark. */
const industries: Readonly<Record<string, string>> = {
  A10071: 'Food Manufacturing',
  A10120: 'Retail Trade',
};
const industryOf = ({ caid }: Company) => industries[caid];

const forReportUsers = onlyIf(({ company }: SandboxRequest) =>
  company.products.includes('ONLINE_REPORTS'),
);

function viewsOf(asked: SandboxUserRequest) {
  const { searchParams } = new URL(asked.request.url);
  const reportTypes = searchParams.getAll('reportType[]');
  const templateTypes = searchParams.getAll('templateType[]');
  const caids = searchParams.getAll('qelCaid[]');
  const templates = asked.companies
    .filter(({ caid }) => caids.includes(caid))
    .flatMap((company) => visibleTemplatesOf(asked, company));
  const views = uniqBy(templates, ({ id }) => id).map(
    ({ id, reportType, text, owner }): LiveReportView => {
      const templateType = owner ? 'USER' : 'SYSTEM';
      return {
        id,
        reportType,
        name: inLanguage(asked, text),
        templateType,
        isOwner: Boolean(owner),
        shared: !owner,
        isPrivate: Boolean(owner),
      };
    },
  );
  const wantedViews = views.filter(
    ({ reportType, templateType }) =>
      (reportTypes.includes('all') || reportTypes.includes(reportType)) &&
      templateTypes.includes(`${templateType}_TEMPLATES`),
  );
  return answer({ templates: wantedViews });
}

/** Renames or deletes a view that the user has saved. Other views can't be changed. */
const changeView = forUser(({ world, user, companies, parameters: { id, _method }, body }) => {
  const isOwn = (view: { id: string; owner?: string }) =>
    view.id === id && view.owner === user.username;
  const books = companies
    .map((company) => world.book('reporting', company))
    .filter((book) => book.some(isOwn));
  if (books.length === 0) return refuse(404);
  if (_method === 'delete') {
    for (const book of books) remove(book, isOwn);
    return {};
  }
  const { name } = body ?? {};
  if (!name || name.length > 35) return refuse(400, { reason: 'A name has up to 35 letters.' });
  for (const view of books.flat().filter(isOwn)) view.text = [name, name];
  return {};
});

const templatesForCards = forReportUsers(({ request, parameters: { lob, templateType } }) => {
  if (lob !== 'HRC' || templateType !== 'LOB_TEMPLATES')
    return answer<TemplateList>({ templates: [] });
  const reportTypes = new URL(request.url).searchParams.getAll('reportType');
  const templates = sampleTemplates
    .filter(({ reportType }) => reportTypes.includes(reportType))
    .map(({ id, templateId }): LiveReportTemplate => ({ id, templateId, templateType: 'SYSTEM' }));
  return answer<TemplateList>({ templates });
});

const liveReports: Routes = {
  'GET /livereports-rem/internal/templates': (asked) =>
    ('lob' in asked.parameters ? templatesForCards : viewsOf)(asked),
  'POST /livereports-rem/internal/templates/:id': changeView,
  'GET /livereports-rem/internal/templates/:id/rows': forReportUsers((asked) => {
    const template = visibleTemplatesOf(asked, asked.company).find(
      ({ id }) => id === asked.parameters['id'],
    );
    return template ? answer<LiveReportRows>(liveReportRowsOf(asked, template)) : refuse(404);
  }),
  'POST /livereports-rem/internal/v2/datamart/:datamart/summary': forReportUsers((asked) => {
    const { request, parameters, body, company } = asked;
    if (request.headers.get('accept') !== 'application/vnd.vandrel-v1.0+json') return refuse(406);
    const { period, groupBy, average } = body ?? {};
    if (parameters['datamart'] === datamarts.hiringAndTurnover) {
      if (period === 'LAST_30_DAYS') return answer(new Workforce(asked, company).recentTurnover());
      if (period === 'LAST_12_MONTHS')
        return answer(...new Workforce(asked, company).monthlyTurnover());
    }
    if (parameters['datamart'] === datamarts.employees) {
      if (average === 'wrkrAge') return answer(...averageAge(asked, company));
      if (isDemographic(groupBy)) return answer(...demographicRowsOf(groupBy, asked, company));
    }
    return refuse(400, { reason: 'See the requests of `packages/reporting/src/records`.' });
  }),
  'GET /livereports-rem/internal/datamart/hiringandturnover/benchmark/best': forReportUsers(
    ({ company }) => {
      const industry = industryOf(company);
      return answer<BestBenchmark>(...(industry ? [{ industry }] : []));
    },
  ),
  'GET /livereports-rem/internal/datamart/hiringandturnover/benchmark/data': forReportUsers(
    ({ company, parameters }) => {
      const { preselectedDt = '', industry } = parameters;
      if (!/^\d{4}-\d\d-\d\d$/.test(preselectedDt))
        return refuse(400, { reason: '"preselectedDt" is a day.' });
      if (!industry || industry !== industryOf(company)) return answer<BenchmarkValue>();
      // The turnover in a month. It is higher in summer.
      const turnoverIn = (month: number) =>
        0.03 + 0.01 * Math.sin(((month - 4) / 12) * 2 * Math.PI);
      const lastMonth = Number(preselectedDt.slice(5, 7));
      const months = range(lastMonth + 1, lastMonth + 13);
      return answer<BenchmarkValue>(...months.map((month) => ({ value: turnoverIn(month) })));
    },
  ),
};

const hasProduct = ({ products }: Company) =>
  ['ONLINE_REPORTS', ...Object.values(analyticsProducts)].some((code) => products.includes(code));

/** Some services send only the templates, without the groups around them. */
const bareTemplates: AnswerReshaper = (answer, address) => {
  const [first] = (answer as LiveReportAnswer<TemplateList> | undefined)?.content ?? [];
  return first?.templates ?? reshapeEnvelope(answer, address);
};

/** The sample service for live reports and people analytics. */
export const reporting = area('reporting', {
  companyOf: ({ parameters }) => parameters['qelCaid'] ?? parameters['qelCaid[]'],
  canAsk: ({ kind }, { headcount }) => kind !== 'employee' && headcount > 0,
  reshapeAnswer: bareTemplates,
  book: sampleTemplatesOf,
  routes: {
    ...liveReports,
    // For large companies, the analytics aren't ready yet.
    'GET /analytics-rem/isInitialLoadComplete': ({ user, company: { products, headcount } }) => {
      const isLoadComplete = products.includes(analyticsProducts.premiumPlus) && headcount < 100;
      return answer<AnalyticsReadiness>({
        isLoadComplete,
        loadCompleteStatus: { isLoadComplete },
        // The bookkeeper has no access to the analytics.
        userProvisionedStatus: { isUserProvisioned: user.kind !== 'bookkeeper' },
      });
    },
  },
  applications: [
    {
      id: 'RPTCTR_HTML',
      name: 'Reports',
      es: 'Informes',
      modes: ['admin', 'applications', 'support'],
      displaySequence: 90,
      multiSelect: 'CLIENT_SEARCH',
      icon: 'reports',
      isHidden: true,
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
      concerns: (user, world) =>
        world.companies.some((company) => worksFor(user, company.caid) && hasProduct(company)),
    },
  ],
});
