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
const forViewers = (handle: (asked: AreaRequest) => unknown) => guarded('visible', handle);
const forEditors = (handle: (asked: AreaRequest) => unknown) =>
  guarded('enableFull', forClientChanges(handle));

const answer = (
  { company }: AreaRequest,
  content: unknown,
  { total, largeDataset }: { total?: number; largeDataset?: boolean } = {},
) => ({
  content,
  metadata: {
    ...(total !== undefined && { pagination: { total } }),
    additionalData: { todayDate: company.today, ...(largeDataset && { largeDataset }) },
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
 * Returns a function that returns the records of units on the day of the tree. If the request asks
 * for the ancestors, some records leave out the level and the parent, because both follow from them.
 */
function unitRecorder(
  asked: AreaRequest,
  tree: StructureTree,
  projections: readonly Projection[],
  isIncluded: (unit: DatedUnit) => boolean = () => true,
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
    const children = tree.childrenOf(unit).filter(isIncluded);
    return {
      ...withLevel(unit, level),
      startDate: unit.startDate,
      ...(unit.endDate && { endDate: unit.endDate }),
      ...(projections.includes('children')
        ? { children: children.map((child) => record(child, level + 1)) }
        : { hasChildren: children.length > 0 }),
      ...(projections.includes('effectivityTimeline') && {
        effectivityTimeline: unit.entries.map(entryRecord),
      }),
    };
  };
  return (unit: DatedUnit): StructureUnit => {
    const above = tree.ancestorsOf(unit);
    const unitRecord = record(unit, above.length + 1);
    if (!projections.includes('ancestors')) return unitRecord;
    const ancestors = above.map((ancestor, index) => withLevel(ancestor, above.length - index));
    const unitNumber = Number(unit.id.split('U')[1]);
    const { level, ...others } = unitRecord;
    return {
      ...others,
      ancestors,
      ...(unitNumber % 5 !== 3 && { level }),
      ...(unitNumber % 3 !== 1 && ancestors[0] && { parent: ancestors[0] }),
    };
  };
}

const maxFound = 250;
function search(asked: AreaRequest): unknown {
  const { filters, paging, projections = [] }: Partial<UnitSearch> = asked.body ?? {};
  const { searchText, status, parentId, effectiveDate } = filters ?? {};
  const day = effectiveDate || asked.company.today;
  if (!isDay(day) || !(paging && paging.page >= 0 && paging.size > 0))
    return refuse(400, {
      reason: 'Send a “paging”, whose first page is 0, and days like 2026-03-31.',
    });
  const structure = structuresOf(asked.world).structureOf(asked.company, day);
  const tree = structure.treeOn(day);
  const words = asSearchText(searchText ?? '').split(/\s+/);
  const hasStatus = (unit: DatedUnit) => !status?.length || status.includes(unit.statusOn(day));
  const isFound = (unit: DatedUnit) => {
    const { number, name } = tree.stateOf(unit);
    const text = asSearchText(`${number} ${name}`);
    return hasStatus(unit) && words.every((word) => text.includes(word));
  };
  const parent = parentId ? structure.find(parentId) : null;
  if (parent === undefined) return refuse(404);
  const units = parentId === undefined ? tree.units : tree.childrenOf(parent);
  const found = units.filter(isFound);
  const total = found.length;
  if (searchText?.trim() && total > maxFound)
    return answer(asked, [{ organizationUnits: [] }], { total, largeDataset: true });
  const first = paging.page * paging.size;
  const page = found
    .slice(first, first + paging.size)
    .map(unitRecorder(asked, tree, projections, hasStatus));
  return answer(asked, [{ organizationUnits: page }], { total });
}

function singleUnit(asked: AreaRequest): unknown {
  const { world, company, parameters, request } = asked;
  const { orgUnitId, effectiveDate } = parameters;
  const day = effectiveDate || asked.company.today;
  const structure = structuresOf(world).structureWithUnit(company, orgUnitId) ?? refuse(404);
  const projections = new URL(request.url).searchParams
    .getAll('projections')
    .flatMap((text) => text.split(',')) as Projection[];
  const recordOf = unitRecorder(asked, structure.treeOn(day), projections);
  return answer(asked, recordOf(structure.find(orgUnitId)!));
}

const allProjections: readonly Projection[] = ['children', 'ancestors', 'effectivityTimeline'];
function changedUnits(
  asked: AreaRequest,
  structure: Structure,
  units: readonly DatedUnit[],
  day = asked.company.today,
) {
  const recordOf = unitRecorder(asked, structure.treeOn(day), allProjections);
  return answer(asked, [{ organizationUnits: units.map(recordOf) }]);
}
const authorOf = (asked: AreaRequest) => ({
  enteredBy: `${asked.user.firstName} ${asked.user.lastName}`,
  enteredOn: asked.world.now().toISOString(),
});

function save(asked: AreaRequest): unknown {
  const { world, company } = asked;
  const unitChange: UnitChange = asked.body;
  const structures = structuresOf(world);
  const day = ('startDate' in unitChange && unitChange.startDate) || company.today;
  const unitId = 'organizationUnitId' in unitChange ? unitChange.organizationUnitId : undefined;
  const structure =
    structures.structureWithUnit(company, unitId) ?? structures.structureOf(company, day);
  const existing = findByRequestId(
    asked,
    unitChange.requestId,
    structure.changes,
    ({ requestId }) => requestId,
  );
  if (existing) return changedUnits(asked, structure, [existing.unit]);
  const missingPart = missingPartIn(structure, unitChange);
  if (missingPart) return refuse(400, { reason: `The change needs ${missingPart}.` });
  const unit = enterUnitChange(structure, unitChange, company.today, authorOf(asked));
  if (Array.isArray(unit)) return refuseUnit(unit);
  structure.changes.push({ requestId: unitChange.requestId, unit });
  return changedUnits(asked, structure, [unit]);
}

function copyStructure(asked: AreaRequest): unknown {
  const { world, company, companies, body } = asked;
  const { requestId, sourceCaid, startDate, isLinked }: StructureCopy = body ?? {};
  const source = companies.find(({ caid }) => caid === sourceCaid);
  const structures = structuresOf(world);
  const neededRight = isLinked ? 'enableFull' : 'visible';
  if (!source || !structureRightsOf(asked.user, source, world)[neededRight]) return refuse(403);
  if (!isDay(startDate) || source === company)
    return refuse(400, {
      reason: 'Send the first day as “startDate”, and another company’s “sourceCaid”.',
    });
  if (isLinked && !structures.isLinked(source))
    return refuse(400, { reason: `${source.name} doesn’t share its structure.` });
  const sourceStructure = structures.structureOf(source, startDate);
  const formerStructure = structures.structureOf(company, startDate);
  const isCopied = findByRequestId(asked, requestId, [formerStructure], ({ copiedBy }) => copiedBy);
  const isShared = isLinked && sourceStructure === formerStructure;
  if (!isCopied && !isShared) {
    const key = `${company.caid}-${startDate}`;
    const adopted = isLinked
      ? sourceStructure
      : copyOfStructure(sourceStructure, startDate, authorOf(asked), { key, requestId });
    structures.adopt(company, startDate, adopted);
  }
  const structure = structures.structureOf(company, startDate);
  const topUnits = structure.treeOn(startDate).childrenOf(null);
  return changedUnits(asked, structure, topUnits, startDate);
}

export const structureRoutes: Routes<'company'> = {
  'GET /company-rem/:caid/orgstructures': forViewers((asked) => {
    const { company, world, parameters } = asked;
    if (parameters['ceid'] !== company.ceid)
      return refuse(400, { reason: `“ceid” is ${company.ceid} here.` });
    const linked = structuresOf(world).linkedCompaniesOf(company);
    return answer(
      asked,
      linked.map(({ caid, name }): StructureCompany => ({ qelCaid: caid, clientName: name })),
    );
  }),
  'POST /company-rem/:caid/orgunits/search': forViewers(search),
  'GET /company-rem/:caid/orgunits/:orgUnitId': forViewers(singleUnit),
  'POST /company-rem/:caid/orgunits': forEditors(save),
  'POST /company-rem/:caid/orgstructures/copy': forEditors(copyStructure),
};
