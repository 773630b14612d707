import { isDay } from '@vandrel/core/day';
import { asSearchText } from '@vandrel/core/search-text';
import { markSandboxOnly, type Routes, refuse } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { forClientChanges } from '@vandrel/sandbox/refusals';
import type { UploadRejection } from '../../src/imports/imports';
import type {
  StructureCompany,
  StructureCopy,
  StructureUnit,
  TimelineEntry,
  UnitChange,
  UnitRefusal,
  UnitSearch,
} from '../../src/structure/structure';
import type { AreaRequest } from '../requests';
import { copyOfStructure, enterUnitChange, isRemovable, missingPartIn } from './changes';
import type { Structure } from './structure';
import { structureRightsOf, structuresOf } from './structures';
import type { StructureTree } from './tree';
import type { DatedUnit, UnitEntry } from './unit';

type Projection = UnitSearch['projections'][number];

const guarded =
  (right: 'visible' | 'enableFull', handle: (asked: AreaRequest) => unknown) =>
  (asked: AreaRequest) =>
    structureRightsOf(asked.user, asked.company, asked.world)[right] ? handle(asked) : refuse(403);
const looking = (handle: (asked: AreaRequest) => unknown) => guarded('visible', handle);
const changing = (handle: (asked: AreaRequest) => unknown) =>
  guarded('enableFull', forClientChanges(handle));

const answer = (asked: AreaRequest, content: unknown, more: object = {}, total?: number) => ({
  content,
  metadata: {
    ...(total !== undefined && { pagination: { total } }),
    additionalData: { todayDate: asked.company.today, ...more },
  },
});
function refuseUnit(codes: readonly UnitRefusal[]): never {
  const failedValidations = codes.map((code) => ({ code }));
  throw Response.json(
    {
      errors: [{ code: 'ValidationErrors', detail: { failedValidations } }],
    } satisfies UploadRejection,
    { status: 422 },
  );
}

/**
 * Returns a function that writes units as they are on the day of the tree. If the request asks for
 * the ancestors, some records leave out the level and the parent, because both follow from them.
 */
function writer(
  asked: AreaRequest,
  tree: StructureTree,
  projections: readonly Projection[],
  isMeant: (unit: DatedUnit) => boolean = () => true,
) {
  const labelOf = (unit: DatedUnit) => {
    const { number, name } = tree.stateOf(unit);
    return { id: unit.id, unitNumber: number, unitName: name, status: unit.statusOn(tree.day) };
  };
  const withLevel = (unit: DatedUnit, level: number) => ({ ...labelOf(unit), level });
  const entryRecord = ({ id, type, day, number, name, above, enteredBy, enteredOn }: UnitEntry) => {
    const parent = above?.stateOn(day);
    const entry: TimelineEntry = {
      id,
      type,
      effectiveDate: day,
      unitNumber: number,
      unitName: name,
      enteredBy,
      enteredOn,
      ...(above !== undefined && {
        parentName: parent ? `${parent.number} - ${parent.name}` : asked.company.name,
      }),
      isRemovable: isRemovable({ type, day }, asked.company.today),
    };
    return markSandboxOnly(
      entry,
      'id',
      'type',
      'unitNumber',
      'unitName',
      'enteredBy',
      'enteredOn',
      'parentName',
      'isRemovable',
    );
  };
  const record = (unit: DatedUnit, level: number): StructureUnit => {
    const below = tree.childrenOf(unit).filter(isMeant);
    return {
      ...withLevel(unit, level),
      startDate: unit.startDate,
      ...(unit.endDate && { endDate: unit.endDate }),
      ...(projections.includes('children')
        ? { children: below.map((one) => record(one, level + 1)) }
        : { hasChildren: below.length > 0 }),
      ...(projections.includes('effectivityTimeline') && {
        effectivityTimeline: unit.entries.map(entryRecord),
      }),
    };
  };
  return (unit: DatedUnit): StructureUnit => {
    const above = tree.ancestorsOf(unit);
    const written = record(unit, above.length + 1);
    if (!projections.includes('ancestors')) return written;
    const ancestors = above.map((one, index) => withLevel(one, above.length - index));
    const place = Number(unit.id.split('U')[1]);
    const { level, ...others } = written;
    return {
      ...others,
      ancestors,
      ...(place % 5 !== 3 && { level }),
      ...(place % 3 !== 1 && ancestors[0] && { parent: ancestors[0] }),
    };
  };
}

const mostFound = 250;
function search(asked: AreaRequest): unknown {
  const { filters, paging, projections = [] }: Partial<UnitSearch> = asked.body ?? {};
  const { searchText, status, parentId, effectiveDate } = filters ?? {};
  const day = effectiveDate || asked.company.today;
  if (!isDay(day) || !(paging && paging.page >= 0 && paging.size > 0))
    return refuse(400, [], 'Send a “paging”, whose first page is 0, and days like 2026-03-31.');
  const structure = structuresOf(asked.world).structureOf(asked.company, day);
  const tree = structure.treeOn(day);
  const words = asSearchText(searchText ?? '').split(/\s+/);
  const isMeant = (unit: DatedUnit) => !status?.length || status.includes(unit.statusOn(day));
  const isFound = (unit: DatedUnit) => {
    const { number, name } = tree.stateOf(unit);
    const text = asSearchText(`${number} ${name}`);
    return isMeant(unit) && words.every((word) => text.includes(word));
  };
  const parent = parentId ? structure.find(parentId) : null;
  if (parent === undefined) return refuse(404);
  const found = (parentId === undefined ? tree.units : tree.childrenOf(parent)).filter(isFound);
  if (searchText?.trim() && found.length > mostFound)
    return answer(asked, [{ organizationUnits: [] }], { largeDataset: true }, found.length);
  const first = paging.page * paging.size;
  const page = found
    .slice(first, first + paging.size)
    .map(writer(asked, tree, projections, isMeant));
  return answer(asked, [{ organizationUnits: page }], {}, found.length);
}

function one(asked: AreaRequest): unknown {
  const { world, company, parameters, request } = asked;
  const { orgUnitId, effectiveDate } = parameters;
  const day = effectiveDate || asked.company.today;
  const structure = structuresOf(world).structureWithUnit(company, orgUnitId) ?? refuse(404);
  const projections = new URL(request.url).searchParams
    .getAll('projections')
    .flatMap((text) => text.split(',')) as Projection[];
  return answer(
    asked,
    writer(asked, structure.treeOn(day), projections)(structure.find(orgUnitId)!),
  );
}

const all: readonly Projection[] = ['children', 'ancestors', 'effectivityTimeline'];
const stored = (
  asked: AreaRequest,
  structure: Structure,
  units: readonly DatedUnit[],
  day = asked.company.today,
) => answer(asked, [{ organizationUnits: units.map(writer(asked, structure.treeOn(day), all)) }]);
const entering = (asked: AreaRequest) => ({
  today: asked.company.today,
  enteredBy: `${asked.user.firstName} ${asked.user.lastName}`,
  enteredOn: asked.world.now().toISOString(),
});

function save(asked: AreaRequest): unknown {
  const { world, company } = asked;
  const sent: UnitChange = asked.body;
  const structures = structuresOf(world);
  const day = 'startDate' in sent ? sent.startDate : undefined;
  const structure =
    ('organizationUnitId' in sent &&
      structures.structureWithUnit(company, sent.organizationUnitId)) ||
    structures.structureOf(company, day ?? asked.company.today);
  const known = findByRequestId(
    asked,
    sent.requestId,
    structure.changes,
    ({ requestId }) => requestId,
  );
  if (known) return stored(asked, structure, [known.unit]);
  const lack = missingPartIn(structure, sent);
  if (lack) return refuse(400, [], `The change needs ${lack}.`);
  const unit = enterUnitChange(structure, sent, entering(asked));
  if (Array.isArray(unit)) return refuseUnit(unit);
  structure.changes.push({ requestId: sent.requestId, unit });
  return stored(asked, structure, [unit]);
}

function copyStructure(asked: AreaRequest): unknown {
  const { world, company, companies, body } = asked;
  const { requestId, sourceCaid, startDate, isLinked }: StructureCopy = body ?? {};
  const source = companies.find(({ caid }) => caid === sourceCaid);
  const structures = structuresOf(world);
  if (!source || !structureRightsOf(asked.user, source, world)[isLinked ? 'enableFull' : 'visible'])
    return refuse(403);
  if (!isDay(startDate) || source === company)
    return refuse(
      400,
      [],
      'Send the first day as “startDate”, and another company’s “sourceCaid”.',
    );
  if (isLinked && !structures.isLinked(source))
    return refuse(400, [], `${source.name} doesn’t share its structure.`);
  const from = structures.structureOf(source, startDate);
  const taken = structures.structureOf(company, startDate);
  const isThere = findByRequestId(asked, requestId, [taken], (one) => one.copiedBy);
  const isShared = isLinked && from === taken;
  const copied = () =>
    copyOfStructure(from, startDate, entering(asked), `${company.caid}-${startDate}`, requestId);
  if (!isThere && !isShared) structures.adopt(company, startDate, isLinked ? from : copied());
  const structure = structures.structureOf(company, startDate);
  return stored(asked, structure, structure.treeOn(startDate).childrenOf(null), startDate);
}

export const structureRoutes: Routes<'company'> = {
  'GET /company-rem/:caid/orgstructures': looking((asked) => {
    const { company, world, parameters } = asked;
    if (parameters['ceid'] !== company.ceid)
      return refuse(400, [], `“ceid” is ${company.ceid} here.`);
    const linked = structuresOf(world).linkedCompaniesOf(company);
    return answer(
      asked,
      linked.map(({ caid, name }): StructureCompany => ({ qelCaid: caid, clientName: name })),
    );
  }),
  'POST /company-rem/:caid/orgunits/search': looking(search),
  'GET /company-rem/:caid/orgunits/:orgUnitId': looking(one),
  'POST /company-rem/:caid/orgunits': changing(save),
  'POST /company-rem/:caid/orgstructures/copy': changing(copyStructure),
};
