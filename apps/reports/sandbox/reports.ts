import { dayOf } from '@vandrel/core/day';
import {
  area,
  forUser,
  type Routes,
  refuse,
  type SandboxUserRequest,
  sandboxOnly,
} from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { pdfFileOf, reportFormats } from '@vandrel/sandbox/files';
import type { Company } from '@vandrel/sandbox/world';
import { groupBy, orderBy, partition, remove, uniq, uniqBy } from 'es-toolkit';
import { zipSync } from 'fflate';
import { type RefusalId, setsSwitch, type WantedFiles } from '../src/data/records';
import { analyticsRoutes } from './analytics';
import { libraryOf, reportTypeIdOf } from './artifacts';
import { fileWriterOf, sheetIn } from './file-types';
import { reportsOf } from './library';
import { optionRoutes } from './options';
import { ownRunsOf } from './own-runs';
import {
  isExpired,
  nameOf,
  type Run,
  recordsOf,
  runsOf,
  sheetOf,
  transactionsOf,
  withBranchGroups,
} from './runs';
import { setRoutes } from './sets';
import { type BilingualText, inLanguage } from './subjects';

/** The reports that a user has marked as favorites or opened, by their ids. */
interface Marks {
  favorites: Set<string>;
  lastOpenedTimes: Map<string, number>;
}
/** When the sandbox starts, the user "admin" already has some favorites. */
const initialMarks = ({ world, user }: SandboxUserRequest): Marks => {
  if (user.username !== 'admin') return { favorites: new Set(), lastOpenedTimes: new Map() };
  const daysAgo = (days: number) => world.now().getTime() - days * 86_400_000;
  return {
    favorites: new Set(['ODPR13', 'employeelist']),
    lastOpenedTimes: new Map([
      ['ODOVTM', daysAgo(6)],
      ['ODPR13', daysAgo(7)],
      ['HREEDD', daysAgo(40)],
    ]),
  };
};
function marksOf(asked: SandboxUserRequest): Marks {
  const all = asked.world.sharedBook('report marks', () => new Map<string, Marks>());
  const marks = all.get(asked.user.guid) ?? initialMarks(asked);
  all.set(asked.user.guid, marks);
  return marks;
}

function companiesOf({ request, companies }: SandboxUserRequest): Company[] {
  const caids = new URL(request.url).searchParams.getAll('caid');
  const found = companies.filter(({ caid }) => caids.includes(caid));
  if (caids.length === 0) return refuse(400, { reason: 'Name each company as "caid".' });
  return found.length < new Set(caids).size ? refuse(403) : found;
}

interface Refusal {
  status: number;
  text: BilingualText;
}
const refusals: Readonly<Record<RefusalId, Refusal>> = {
  REPORT_NOT_READY: {
    status: 409,
    text: [
      'This report is still running. Try again in a moment.',
      'Este informe aún se está preparando. Inténtelo en un momento.',
    ],
  },
  REPORT_FAILED: {
    status: 422,
    text: ['This report failed. Run it again.', 'Este informe falló. Genérelo de nuevo.'],
  },
  REPORT_HAS_NO_FILE: {
    status: 422,
    text: [
      'This run found nothing to report, so it has no file.',
      'No se encontraron datos, así que no hay archivo.',
    ],
  },
  REPORT_FILE_EXPIRED: {
    status: 410,
    text: [
      'We keep files for one year. Run the report again.',
      'Los archivos se guardan un año. Genere el informe de nuevo.',
    ],
  },
  REPORT_DELETED: {
    status: 404,
    text: [
      'Someone else has deleted this run.',
      'Otra persona ha eliminado este informe generado.',
    ],
  },
  REPORT_NOT_CUSTOM: {
    status: 422,
    text: [
      'Only runs of custom reports can be deleted.',
      'Solo se pueden eliminar informes personalizados.',
    ],
  },
};
function refuseWith(asked: SandboxUserRequest, messageId: RefusalId): Response {
  const { status, text } = refusals[messageId];
  return refuse(status, {
    messages: [{ messageId, messageText: inLanguage(asked, text), status: 'ERROR' }],
  });
}

/** Returns the requested runs. Runs that no longer exist are `undefined`. */
function findRuns(asked: SandboxUserRequest, ids: readonly string[]): (Run | undefined)[] {
  if (ids.length === 0) return refuse(400, { reason: 'Name each run as "id".' });
  const runsById = new Map<string, Run>();
  // An id begins with the id of the report and that of the company.
  const reportsAndCompanies = uniq(ids.map((id) => id.split('.').slice(0, 2).join('.')));
  for (const reportAndCompany of reportsAndCompanies) {
    const [reportId, caid] = reportAndCompany.split('.');
    const company = asked.companies.find((one) => one.caid === caid);
    const report = company && reportsOf(asked, company).find(({ id }) => id === reportId);
    if (!report) return refuse(403);
    for (const run of runsOf(asked, company, report)) runsById.set(run.id, run);
  }
  return ids.map((id) => runsById.get(id));
}

const idsIn = ({ request }: SandboxUserRequest) => [
  ...new Set(new URL(request.url).searchParams.getAll('id')),
];

function missingFileReasonOf(
  asked: SandboxUserRequest,
  run: Run | undefined,
): RefusalId | undefined {
  if (!run) return 'REPORT_DELETED';
  if (run.status === 'PROCESSING') return 'REPORT_NOT_READY';
  if (run.status === 'ERROR') return 'REPORT_FAILED';
  if (isExpired(run, asked.world.now())) return 'REPORT_FILE_EXPIRED';
  return sheetOf(asked, run).rows.length === 0 ? 'REPORT_HAS_NO_FILE' : undefined;
}

interface ReportFile {
  name: string;
  type: string;
  content: Uint8Array;
}
async function filesOf(asked: SandboxUserRequest, runs: readonly Run[]): Promise<ReportFile[]> {
  const files = runs.map(async (run) => {
    const { make, type } = fileWriterOf(run.format);
    const content = await make(sheetIn(run.format, sheetOf(asked, run)));
    return { name: fileNameOf(asked, run), type, content };
  });
  return Promise.all(files);
}
function fileNameOf(asked: SandboxUserRequest, run: Run): string {
  const { length: count } = run.own?.options.clients ?? [run.company];
  const companyCount = inLanguage(asked, [`${count} companies`, `${count} empresas`]);
  const companyName = count > 1 ? companyCount : run.company.name;
  const day = dayOf(run.ranAt, run.company.zone);
  // For users with several companies, the file name contains the company.
  const parts =
    asked.companies.length > 1 ? [nameOf(asked, run), companyName, day] : [nameOf(asked, run), day];
  return `${parts.join(' ')}.${run.format.toLowerCase()}`;
}
/** Returns the files of the runs. All PDFs are merged into one. */
async function mergedFilesOf(
  asked: SandboxUserRequest,
  runs: readonly Run[],
): Promise<ReportFile[]> {
  const [pdfs, rest] = partition(runs, ({ format }) => format === 'PDF');
  if (pdfs.length < 2) return filesOf(asked, runs);
  const content = await pdfFileOf(pdfs.map((run) => sheetIn('PDF', sheetOf(asked, run))));
  return [
    {
      name: `${inLanguage(asked, ['Reports', 'Informes'])}.pdf`,
      type: reportFormats.PDF.type,
      content,
    },
    ...(await filesOf(asked, rest)),
  ];
}

async function answerFiles(
  asked: SandboxUserRequest,
  ids: readonly string[],
  isMerged: boolean,
): Promise<Response> {
  const runs = findRuns(asked, ids);
  const reason = runs.map((run) => missingFileReasonOf(asked, run)).find(Boolean);
  if (reason) return refuseWith(asked, reason);
  const finishedRuns = runs as Run[];
  const files = await (isMerged ? mergedFilesOf : filesOf)(asked, finishedRuns);
  for (const { report } of finishedRuns)
    marksOf(asked).lastOpenedTimes.set(report.id, asked.world.now().getTime());
  const [first, ...more] = files;
  if (more.length === 0) return fileAnswer(first!.content, first!.type, 'attachment', first!.name);
  // Files can have the same name, so each gets a number. Characters that could lead out of the
  // folder are replaced.
  const contents: Record<string, Uint8Array> = {};
  for (const [index, { name, content }] of files.entries())
    contents[`${index + 1} ${name.replace(/[\\/:*?"<>|]/g, '-')}`] = content;
  return fileAnswer(zipSync(contents), 'application/zip', 'attachment', 'reports.zip');
}

const routes: Routes<'reports'> = {
  ...optionRoutes,
  ...setRoutes,
  ...analyticsRoutes,
  'GET /reporting-rem/reports': forUser((asked) => {
    const companies = companiesOf(asked);
    const { favorites, lastOpenedTimes } = marksOf(asked);
    const entries = companies.flatMap((company) =>
      libraryOf(asked, company).map((artifact) => ({ artifact, displayId: company.displayId })),
    );
    const entriesById = groupBy(entries, ({ artifact }) => artifact.id);
    return Object.values(entriesById).map((sameEntries) => {
      const { artifact } = sameEntries[0]!;
      const lastOpenedDate = lastOpenedTimes.get(reportTypeIdOf(artifact));
      return Object.assign(
        artifact,
        { isFavorite: favorites.has(reportTypeIdOf(artifact)) },
        lastOpenedDate && { lastOpenedDate },
        sandboxOnly({ clientIds: sameEntries.map(({ displayId }) => displayId) }),
      );
    });
  }),
  'PUT /reporting-rem/favorites/:id': forUser((asked) => {
    const id = asked.parameters['id']!;
    const isKnown = asked.companies.some((company) =>
      libraryOf(asked, company).some((artifact) => reportTypeIdOf(artifact) === id),
    );
    if (!isKnown) return refuse(404);
    marksOf(asked).favorites.add(id);
  }),
  'DELETE /reporting-rem/favorites/:id': forUser((asked) => {
    marksOf(asked).favorites.delete(asked.parameters['id']!);
  }),

  'GET /reporting-rem/reports/:reportTypeID/results': forUser((asked) => {
    const { reportTypeID } = asked.parameters;
    const runsByCompany = companiesOf(asked).flatMap((company) => {
      const report = reportsOf(asked, company).find(({ id }) => id === reportTypeID);
      return report ? [runsOf(asked, company, report)] : [];
    });
    if (runsByCompany.length === 0) return refuse(404);
    // A run can include several of these companies.
    const runs = uniqBy(runsByCompany.flat(), ({ id }) => id);
    const latestFirst = orderBy(runs, ['ranAt'], ['desc']);
    const [userRuns, regularRuns] = partition(latestFirst, ({ own }) => own !== undefined);
    const regularRecords = recordsOf(asked, regularRuns);
    const listed =
      reportTypeID === 'RETPD' ? withBranchGroups(asked, regularRecords) : regularRecords;
    return orderBy([...recordsOf(asked, userRuns), ...listed], ['runDate'], ['desc']);
  }),
  'GET /reporting-rem/results/files': forUser((asked) =>
    answerFiles(asked, idsIn(asked), asked.parameters['merge'] === 'true'),
  ),
  'POST /reporting-rem/results/files': forUser((asked) => {
    const { ids, merge }: WantedFiles = asked.body;
    return answerFiles(asked, uniq(ids), merge);
  }),
  'GET /reporting-rem/results/:id/transactions': forUser((asked) => {
    const runs = findRuns(asked, [asked.parameters['id']!]);
    const reason = missingFileReasonOf(asked, runs[0]);
    return reason && reason !== 'REPORT_FILE_EXPIRED'
      ? refuseWith(asked, reason)
      : transactionsOf(asked, runs[0]!);
  }),
  'DELETE /reporting-rem/results': forUser((asked) => {
    const runs = findRuns(asked, idsIn(asked));
    const existingRuns = runs.filter((run) => run !== undefined);
    if (existingRuns.some(({ group, own }) => !group && !own))
      return refuseWith(asked, 'REPORT_NOT_CUSTOM');
    for (const { id, company } of existingRuns)
      asked.world.book('reports', company).deleted.add(id);
    remove(ownRunsOf(asked.world), ({ id }) => existingRuns.some((run) => run.id === id));
  }),
};

/**
 * The reports of companies and their runs. Their content comes from the payrolls and employees of
 * the other sandbox areas.
 */
export const reports = area('reports', {
  canAsk: ({ kind }, { headcount }) => kind !== 'employee' && headcount > 0,
  book: (_, world) => ({ since: world.now().getTime(), deleted: new Set() }),
  routes,
  sandboxOnly: ['transactions'],
  sometimesMissing: ['keywords', 'runDate', 'customInfo', 'fileFormat'],
  switches: [setsSwitch, 'HR_ANALYTICS_BETA_TOGGLE'],
  // The id of the right to see payrolls.
  rights: ({ kind }) => ({ '00PJB0JCI5ZR7ZHL1LWF': { visible: kind !== 'employee' } }),
  applications: [
    {
      id: 'ReportingApp',
      name: 'Reports',
      es: 'Informes',
      launchType: 'COMPONENT',
      modes: ['admin', 'applications', 'support'],
      displaySequence: 90,
      systemAppCode: 'RPT',
      multiSelect: 'MULTI_SELECT',
      icon: 'reports',
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
    },
  ],
});
