import { type Asked, area, type Routes, refuse } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import { analyticsProducts, datamarts, liveReportTemplates, reportTypes } from '../src/codes/codes';
import type {
  AnalyticsReadiness,
  Answer,
  BenchmarkValue,
  BestBenchmark,
  LiveReportTemplate,
  ReportType,
  TemplateList,
} from '../src/records/records';
import { averageAge, countedBy, isDemographic } from './demographics';
import { Workforce } from './workforce';

const answer = <Content>(...content: Content[]): Answer<Content> => ({ content });

/** What the firm has laid out of each live report. */
const templates: readonly [ReportType, templateId: string][] = [
  [reportTypes.hiringAndTurnover, liveReportTemplates.recentTurnover],
  [reportTypes.hiringAndTurnover, liveReportTemplates.yearOfTurnover],
  [reportTypes.employees, liveReportTemplates.employees],
  [reportTypes.employees, liveReportTemplates.employeesByType],
  [reportTypes.performance, 'HRC_PerfManagement'],
];

/** Those of the bakery’s size and trade; nobody compares with the others. */
const industries: Readonly<Record<string, string>> = { A10071: 'Food Manufacturing', A10120: 'Retail Trade' };
const industryOf = ({ caid }: Company) => industries[caid];

/** Each company’s own: others read what it has sold. */
const reader =
  (read: (asked: Asked) => unknown) =>
  (asked: Asked): unknown =>
    asked.company.products.includes('ONLINE_REPORTS') ? read(asked) : refuse(403);

const liveReports: Routes = {
  'GET /livereports-rem/internal/templates': reader(({ request, parameters: { lob, templateType } }) => {
    const wanted = new URL(request.url).searchParams.getAll('reportType');
    const isMeant = lob === 'HRC' && templateType === 'LOB_TEMPLATES';
    const found = templates.flatMap(([reportType, templateId], at): LiveReportTemplate[] =>
      isMeant && wanted.includes(reportType) ? [{ id: `${4100 + at}`, templateId, templateType: 'SYSTEM' }] : [],
    );
    return answer<TemplateList>({ templates: found });
  }),
  'POST /livereports-rem/internal/v2/datamart/:datamart/summary': reader((asked) => {
    const { request, parameters, body, company } = asked;
    if (request.headers.get('accept') !== 'application/vnd.vandrel-v1.0+json') return refuse(406);
    const { period, groupBy, average } = body ?? {};
    if (parameters['datamart'] === datamarts.hiringAndTurnover) {
      if (period === 'LAST_30_DAYS') return answer(new Workforce(asked, company).recent());
      if (period === 'LAST_12_MONTHS') return answer(...new Workforce(asked, company).monthly());
    }
    if (parameters['datamart'] === datamarts.employees) {
      if (average === 'wrkrAge') return answer(...averageAge(asked, company));
      if (isDemographic(groupBy)) return answer(...countedBy(groupBy, asked, company));
    }
    return refuse(400, [], 'See the requests of `packages/reporting/src/records`.');
  }),
  'GET /livereports-rem/internal/datamart/hiringandturnover/benchmark/best': reader(({ company }) => {
    const industry = industryOf(company);
    return answer<BestBenchmark>(...(industry ? [{ industry }] : []));
  }),
  'GET /livereports-rem/internal/datamart/hiringandturnover/benchmark/data': reader(({ company, parameters }) => {
    const { preselectedDt = '', industry } = parameters;
    if (!/^\d{4}-\d\d-\d\d$/.test(preselectedDt)) return refuse(400, [], '"preselectedDt" is a day.');
    if (!industry || industry !== industryOf(company)) return answer<BenchmarkValue>();
    // More people change their work in summer.
    const turnoverIn = (month: number) => 0.03 + 0.01 * Math.sin(((month - 4) / 12) * 2 * Math.PI);
    return answer<BenchmarkValue>(...range(1, 13).map((after) => ({ value: turnoverIn(Number(preselectedDt.slice(5, 7)) + after) })));
  }),
};

/** Reports that are worked out when somebody looks at them. */
export const reporting = area('reporting', {
  companyOf: ({ parameters }) => parameters['qelCaid'],
  for: ({ kind }, { headcount }) => kind !== 'employee' && headcount > 0,
  routes: {
    ...liveReports,
    // A large company’s figures take days to come together.
    'GET /analytics-rem/isInitialLoadComplete': ({ company: { products, headcount } }) =>
      answer<AnalyticsReadiness>({ isLoadComplete: products.includes(analyticsProducts.premiumPlus) && headcount < 100 }),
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
      isDown: true,
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
    },
  ],
});
