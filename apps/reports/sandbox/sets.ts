import {
  forUser,
  markSandboxOnly,
  type Routes,
  refuse,
  type SandboxUserRequest,
} from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import type { Company, User, World } from '@vandrel/sandbox/world';
import { compact, findKey, remove, uniq, uniqBy } from 'es-toolkit';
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
interface StoredSet {
  id: string;
  name: string;
  /** The user who created the set. Other users of the same companies can see it as well. */
  creator: User;
  entries: Entry[];
  requestId?: string;
  /** The requests that have added entries, so that a repeated one adds nothing. */
  additions: { requestId?: string }[];
}

/** The maximum length of a name. */
const maxNameLength = 100;

/** When the sandbox starts, the user "admin" already has a set. */
const firstSets = (world: World): StoredSet[] => {
  const creator = world.users.find(({ username }) => username === 'admin')!;
  return [
    {
      id: 'SET-1',
      name: 'Month end',
      creator,
      entries: [{ report: 'ODPR13' }, { report: 'HREEDD' }, { template: '4102' }],
      additions: [],
    },
  ];
};
const allSets = (world: World) => world.sharedBook('report sets', () => firstSets(world));
const canSeeSet = (
  { user }: Pick<SandboxUserRequest, 'user'>,
  { creator }: StoredSet,
  company: Company,
) => creator === user || creator.caids.includes(company.caid);

export const isInSets = (asked: SandboxUserRequest, presetId: string): boolean =>
  allSets(asked.world).some(
    (set) =>
      set.entries.some(({ preset }) => preset === presetId) &&
      asked.companies.some((company) => canSeeSet(asked, set, company)),
  );

const artifactOf = (world: World, { id, name, entries }: StoredSet): ReportArtifact => {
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
    .filter((set) => canSeeSet(asked, set, company))
    .map((set) => artifactOf(asked.world, set));

/** Finds a report either by the id of a form in which it runs, or by its id in the library. */
const findReport = (asked: SandboxUserRequest, company: Company, id: string): Report | undefined =>
  reportsOf(asked, company).find((report) =>
    [report.id, `R-${report.id}`, customRenditionOf(report.id)].includes(id),
  );
const withoutLibraryPrefix = (id: string) => id.replace(/^R-/, '');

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
  const unknownField = findKey(isKnown, (known) => !known);
  if (unknownField)
    return refuse(400, { reason: `"${unknownField}" names something that is not there.` });
  return [
    ...reportIds.map((id) => ({ report: withoutLibraryPrefix(id) })),
    ...templateIds.map((template) => ({ template })),
    ...presetIds.map((preset) => ({ preset })),
  ];
}
const entryIdOf = ({ report, template, preset }: Entry) => report ?? template ?? preset;
/** Adds entries to a set. Entries with a preset run at once. */
function addEntries(world: World, set: StoredSet, entries: readonly Entry[]): void {
  const knownIds = set.entries.map(entryIdOf);
  const newEntries = entries.filter((entry) => !knownIds.includes(entryIdOf(entry)));
  set.entries.push(...uniqBy(newEntries, entryIdOf));
  for (const { preset } of newEntries) {
    const options = presetsOf(world).find(({ id }) => id === preset)?.options;
    if (options) startRun(world, options, { presetId: preset });
  }
}
const nameIn = ({ body }: SandboxUserRequest): string => {
  const name = `${body?.name ?? ''}`.trim();
  return name && name.length <= maxNameLength
    ? name
    : refuse(400, { reason: `"name" has up to ${maxNameLength} letters.` });
};

/**
 * Returns a function that tells whether a run is shown for an entry without a preset. That includes
 * the firm's own runs and, for reports on demand, those that users have started. Runs with the
 * preset of another entry don't count.
 */
const runMatcher = (id: string) => {
  const isAboutCustomRuns = id.endsWith('-OWN');
  return ({ own, group, report }: Run): boolean => {
    const isUserRun = own !== undefined;
    const isCustomRun = group !== undefined && !report.group;
    return (
      !own?.presetId &&
      isUserRun === Boolean(report.isOnDemand) &&
      isCustomRun === isAboutCustomRuns
    );
  };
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
  const isRunOfEntry = options ? ({ own }: Run) => own?.presetId === preset : runMatcher(id);
  return companies.flatMap((company) => {
    const { caid, displayId } = company;
    const found = findReport(asked, company, id);
    const isIncluded = !options || options.clients.some((client) => client.caid === caid);
    if (!found || !isIncluded) return [];
    const latest = runsOf(asked, company, found).find(isRunOfEntry);
    if (latest) return recordsOf(asked, [latest]);
    const reportName = options?.reportName || inLanguage(asked, found.text);
    const neverRun: ReportResult = {
      id: `${preset ?? id}.${caid}.none`,
      reportId: id,
      reportName,
      runDate: null,
      clientIds: [displayId],
      hasFiles: false,
      presetId: preset,
    };
    return [markSandboxOnly(neverRun, 'id', 'presetId')];
  });
}

function templatesOf(
  asked: SandboxUserRequest,
  { entries }: StoredSet,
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
  set: StoredSet,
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
    (set) => set.id === id && asked.companies.some((company) => canSeeSet(asked, set, company)),
  );
const withSet = (handle: (asked: SandboxUserRequest, set: StoredSet) => unknown) =>
  forUser((asked) => handle(asked, findSet(asked) ?? refuse(404)));

const sets = '/reporting-rem/sets';
function answerContents(asked: SandboxUserRequest, id: string | undefined): SetContents {
  const caids = caidsIn(asked);
  const companies = asked.companies.filter(({ caid }) => caids.includes(caid));
  if (companies.length < new Set(caids).size) return refuse(403);
  if (id === paydayPackage.id)
    return { reportResults: companies.flatMap((company) => paydayFoldersOf(asked, company)) };
  return contentsOf(asked, findSet(asked, id) ?? refuse(404), companies);
}

export const setRoutes: Routes<'reports'> = {
  [`GET ${sets}/:id/results`]: forUser((asked) => answerContents(asked, asked.parameters['id'])),
  'POST /reporting-rem/packages/results': forUser((asked) => {
    const [wanted]: Partial<WantedPackage>[] = asked.body;
    return wanted?.ns === 'com.vandrel.reporting.dto.PackageFolderV2'
      ? answerContents(asked, wanted.packageId)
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
    const set: StoredSet = {
      id: `SET-${crypto.randomUUID()}`,
      name,
      creator: user,
      entries: [],
      requestId,
      additions: [],
    };
    all.push(set);
    addEntries(world, set, entries);
    return artifactOf(world, set);
  }),
  [`PATCH ${sets}/:id`]: withSet((asked, set) => {
    set.name = nameIn(asked);
    return undefined;
  }),
  [`DELETE ${sets}/:id`]: withSet(({ world }, set) => {
    remove(allSets(world), (one) => one === set);
  }),
  [`POST ${sets}/:id/entries`]: withSet((asked, set) => {
    const { requestId } = asked.parameters;
    if (findByRequestId(asked, requestId, set.additions, (one) => one.requestId)) return undefined;
    const entries = entriesIn(asked);
    addEntries(asked.world, set, entries);
    set.additions.push({ requestId });
    return undefined;
  }),
  [`DELETE ${sets}/:id/entries/:entryId`]: withSet(({ parameters: { entryId = '' } }, set) => {
    remove(set.entries, (entry) => entryIdOf(entry) === withoutLibraryPrefix(entryId));
  }),
};
