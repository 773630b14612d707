import {
  forUser,
  markSandboxOnly,
  type Routes,
  refuse,
  type SandboxUserRequest,
} from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import type { Company, User, World } from '@vandrel/sandbox/world';
import { compact, remove, uniq, uniqBy } from 'es-toolkit';
import {
  customSet,
  type LiveReportInSet,
  type NewSet,
  type ReportArtifact,
  type ReportResult,
  type SetContents,
  type WantedPackage,
} from '../src/data/records';
import { customRenditionOf, type Report, reportsOf } from './library';
import { liveNames, viewsOf } from './live-views';
import { presetsOf, startRun } from './own-runs';
import { paydayFoldersOf, paydayPackage } from './payday';
import { type Run, recordsOf, runsOf } from './runs';
import { inLanguage } from './subjects';

/**
 * One entry of a set. Exactly one of these fields is set. `report` is the id of the form in which
 * the report runs.
 */
interface Entry {
  report?: string;
  template?: string;
  preset?: string;
}
interface KeptSet {
  id: string;
  name: string;
  /** The user who created the set. Other users of the same companies can see it as well. */
  maker: User;
  entries: Entry[];
  requestId?: string;
  /** The requests that have added entries, so that a repeated one adds nothing. */
  added: { requestId?: string }[];
}

/** The maximum length of a name. */
const longest = 100;

/** When the sandbox starts, the user "admin" already has a set. */
const firstSets = (world: World): KeptSet[] => {
  const maker = world.users.find(({ username }) => username === 'admin')!;
  return [
    {
      id: 'SET-1',
      name: 'Month end',
      maker,
      entries: [{ report: 'ODPR13' }, { report: 'HREEDD' }, { template: '4102' }],
      added: [],
    },
  ];
};
const allSets = (world: World) => world.sharedBook('report sets', () => firstSets(world));
const isFor = ({ user }: Pick<SandboxUserRequest, 'user'>, { maker }: KeptSet, company: Company) =>
  maker === user || maker.caids.includes(company.caid);

export const isInSets = (asked: SandboxUserRequest, presetId: string): boolean =>
  allSets(asked.world).some(
    (set) =>
      set.entries.some(({ preset }) => preset === presetId) &&
      asked.companies.some((company) => isFor(asked, set, company)),
  );

const artifactOf = (world: World, { id, name, entries }: KeptSet): ReportArtifact => {
  const presets = presetsOf(world);
  const reports = entries.map(
    ({ report, preset }) => report ?? presets.find((one) => one.id === preset)?.options.renditionId,
  );
  return {
    id,
    name,
    artifactType: 'SET',
    typeCode: customSet,
    renditionIds: uniq(compact(reports)),
  };
};
export const setsOf = (asked: SandboxUserRequest, company: Company): ReportArtifact[] =>
  allSets(asked.world)
    .filter((set) => isFor(asked, set, company))
    .map((set) => artifactOf(asked.world, set));

/** Finds a report either by the id of a form in which it runs, or by its id in the library. */
const findReport = (asked: SandboxUserRequest, company: Company, id: string): Report | undefined =>
  reportsOf(asked, company).find((report) =>
    [report.id, `R-${report.id}`, customRenditionOf(report.id)].includes(id),
  );
const renditionOf = (id: string) => id.replace(/^R-/, '');

function entriesIn(asked: SandboxUserRequest): Entry[] {
  const { world, user, companies, body } = asked;
  const { reportIds = [], templateIds: views = [], presetIds = [] }: Partial<NewSet> = body ?? {};
  // Live reports belong to another service, which may use numbers as ids.
  const templateIds = views.map(String);
  const presets = presetsOf(world).filter(({ owner }) => owner === user);
  const isKnown = {
    reportIds: reportIds.every((id) => companies.some((company) => findReport(asked, company, id))),
    templateIds: templateIds.every((id) =>
      companies.some((company) => viewsOf(asked, company).some((view) => view.id === id)),
    ),
    presetIds: presetIds.every((id) => presets.some((preset) => preset.id === id)),
  };
  const wrong = Object.entries(isKnown).find(([, isRight]) => !isRight);
  if (wrong) return refuse(400, [], `"${wrong[0]}" names something that is not there.`);
  return [
    ...reportIds.map((id) => ({ report: renditionOf(id) })),
    ...templateIds.map((template) => ({ template })),
    ...presetIds.map((preset) => ({ preset })),
  ];
}
const keyOf = ({ report, template, preset }: Entry) => report ?? template ?? preset;
/** Adds entries to a set. Entries with a preset run at once. */
function add(world: World, set: KeptSet, entries: readonly Entry[]): void {
  const fresh = entries.filter((entry) => !set.entries.some((one) => keyOf(one) === keyOf(entry)));
  set.entries.push(...uniqBy(fresh, keyOf));
  for (const { preset } of fresh) {
    const options = presetsOf(world).find(({ id }) => id === preset)?.options;
    if (options) startRun(world, options, { presetId: preset });
  }
}
const nameIn = ({ body }: SandboxUserRequest): string => {
  const name = `${body?.name ?? ''}`.trim();
  return name && name.length <= longest
    ? name
    : refuse(400, [], `"name" has up to ${longest} letters.`);
};

/**
 * Returns a function that tells whether a run is shown for an entry without a preset. That includes
 * the firm's own runs and, for reports on demand, those that users have started. Runs with the
 * preset of another entry don't count.
 */
const isLatestOf = (id: string) => {
  const isLaidOut = id.endsWith('-OWN');
  return ({ own, group, report }: Run) =>
    !own?.presetId &&
    (own !== undefined) === Boolean(report.isOnDemand) &&
    isLaidOut === Boolean(group && !report.group);
};

/**
 * Returns the latest run of an entry for each company, or a record that says that it hasn't run
 * yet.
 */
function resultsOf(
  asked: SandboxUserRequest,
  { report, preset }: Entry,
  companies: readonly Company[],
): ReportResult[] {
  const options = presetsOf(asked.world).find(({ id }) => id === preset)?.options;
  const id = options?.renditionId ?? report;
  if (!id) return [];
  const isMeant = options ? ({ own }: Run) => own?.presetId === preset : isLatestOf(id);
  return companies.flatMap((company) => {
    const { caid, displayId } = company;
    const found = findReport(asked, company, id);
    if (!found || (options && !options.clients.some((client) => client.caid === caid))) return [];
    const latest = runsOf(asked, company, found).find(isMeant);
    if (latest) return recordsOf(asked, [latest]);
    const reportName = options?.reportName || inLanguage(asked, found.text);
    const none: ReportResult = {
      id: `${preset ?? id}.${caid}.none`,
      reportId: id,
      reportName,
      runDate: null,
      clientIds: [displayId],
      hasFiles: false,
      presetId: preset,
    };
    return [markSandboxOnly(none, 'id', 'presetId')];
  });
}

function templatesOf(
  asked: SandboxUserRequest,
  { entries }: KeptSet,
  companies: readonly Company[],
): LiveReportInSet[] {
  const views = companies
    .flatMap((company) => viewsOf(asked, company))
    .filter(({ id }) => entries.some(({ template }) => template === id));
  return uniqBy(views, ({ id }) => id).map(({ id, text, reportType, owner }) => ({
    id,
    reportType,
    isOwner: owner !== undefined,
    templateType: owner ? 'USER' : 'SYSTEM',
    name: inLanguage(asked, text),
    liveReportInfo: { name: inLanguage(asked, liveNames[reportType]) },
  }));
}

const contentsOf = (
  asked: SandboxUserRequest,
  set: KeptSet,
  companies: readonly Company[],
): SetContents => ({
  // A run can include several companies.
  reportResults: uniqBy(
    set.entries.flatMap((entry) => resultsOf(asked, entry, companies)),
    ({ id }) => id,
  ),
  liveReportTemplates: templatesOf(asked, set, companies),
});

const caidsIn = ({ request }: SandboxUserRequest) =>
  new URL(request.url).searchParams.getAll('caid');
const findSet = (asked: SandboxUserRequest, id = asked.parameters['id']) =>
  allSets(asked.world).find(
    (set) => set.id === id && asked.companies.some((company) => isFor(asked, set, company)),
  );
const about = (work: (asked: SandboxUserRequest, set: KeptSet) => unknown) =>
  forUser((asked) => work(asked, findSet(asked) ?? refuse(404)));

const sets = '/reporting-rem/sets';
function contents(asked: SandboxUserRequest, id: string | undefined): SetContents {
  const caids = caidsIn(asked);
  const companies = asked.companies.filter(({ caid }) => caids.includes(caid));
  if (companies.length < new Set(caids).size) return refuse(403);
  if (id === paydayPackage.id)
    return { reportResults: companies.flatMap((company) => paydayFoldersOf(asked, company)) };
  return contentsOf(asked, findSet(asked, id) ?? refuse(404), companies);
}

export const setRoutes: Routes<'reports'> = {
  [`GET ${sets}/:id/results`]: forUser((asked) => contents(asked, asked.parameters['id'])),
  'POST /reporting-rem/packages/results': forUser((asked) => {
    const [wanted]: Partial<WantedPackage>[] = asked.body;
    return wanted?.ns === 'com.vandrel.reporting.dto.PackageFolderV2'
      ? contents(asked, wanted.packageId)
      : refuse(400);
  }),
  [`POST ${sets}`]: forUser((asked) => {
    const { world, user, parameters } = asked;
    const { requestId } = parameters;
    const all = allSets(world);
    const known = findByRequestId(asked, requestId, all, (one) => one.requestId);
    if (known) return artifactOf(world, known);
    const name = nameIn(asked);
    const entries = entriesIn(asked);
    const set: KeptSet = {
      id: `SET-${crypto.randomUUID()}`,
      name,
      maker: user,
      entries: [],
      requestId,
      added: [],
    };
    all.push(set);
    add(world, set, entries);
    return artifactOf(world, set);
  }),
  [`PATCH ${sets}/:id`]: about((asked, set) => {
    set.name = nameIn(asked);
    return undefined;
  }),
  [`DELETE ${sets}/:id`]: about(({ world }, set) => {
    remove(allSets(world), (one) => one === set);
  }),
  [`POST ${sets}/:id/entries`]: about((asked, set) => {
    const { requestId } = asked.parameters;
    if (findByRequestId(asked, requestId, set.added, (one) => one.requestId)) return undefined;
    const entries = entriesIn(asked);
    add(asked.world, set, entries);
    set.added.push({ requestId });
    return undefined;
  }),
  [`DELETE ${sets}/:id/entries/:entryId`]: about(({ parameters: { entryId = '' } }, set) => {
    remove(set.entries, (entry) => keyOf(entry) === renditionOf(entryId));
  }),
};
