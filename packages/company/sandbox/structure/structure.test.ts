import { addDays } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { entitlementsByCompany } from '@vandrel/sandbox/services/landing';
import { beforeEach, expect, test } from 'vitest';
import {
  type StructureUnit,
  structureRight,
  type UnitChange,
  type UnitSearch,
} from '../../src/structure/structure';
import { requestSender } from '../request-sender';
import { structuresOf } from './structures';

const markets = '/company-rem/A10120';
const ashland = '/company-rem/A10121';
const elkton = '/company-rem/A10125';
let day: (days: number) => string;
const sandbox = sandboxPerTest('admin');
const ask = requestSender(sandbox);
beforeEach(() => {
  const { today } = sandbox.world.company('A10120')!;
  day = (days) => addDays(today, days);
});

type Filters = UnitSearch['filters'];
async function search(
  filters: Filters,
  projections: UnitSearch['projections'] = [],
  company = markets,
  size = 1000,
) {
  const { content, metadata } = await ask('group', `POST ${company}/orgunits/search`, {
    filters,
    paging: { page: 0, size },
    projections,
  });
  const { largeDataset }: { largeDataset?: boolean } = metadata.additionalData;
  return {
    units: content[0].organizationUnits as StructureUnit[],
    total: metadata.pagination.total as number,
    largeDataset,
  };
}
const unit = async (unitNumber: string, effectiveDate?: string): Promise<StructureUnit> => {
  const { units } = await search({ searchText: unitNumber, effectiveDate }, [
    'ancestors',
    'effectivityTimeline',
  ]);
  return units.find((one) => one.unitNumber === unitNumber)!;
};
type Without<Change> = Change extends unknown ? Omit<Change, 'caid' | 'requestId'> : never;
type Sent = Without<UnitChange>;
async function change(sent: Sent, requestId: string = crypto.randomUUID()) {
  const { http, content, errors } = await ask('group', `POST ${markets}/orgunits`, {
    caid: 'A10120',
    requestId,
    ...sent,
  });
  return {
    http,
    unit: content?.[0].organizationUnits[0] as StructureUnit,
    codes: errors?.[0].detail.failedValidations.map(({ code }: { code: string }) => code),
  };
}
const newLabel = { unitNumber: '900', unitName: 'New' };
const numbersBelow = async (parentId: string | null, effectiveDate?: string) => {
  const { units } = await search({ parentId, effectiveDate, status: ['ACTIVE'] });
  return units.map(({ unitNumber }) => unitNumber);
};

test('The large company has 2,000 valid units on twelve levels', async () => {
  const { units, total } = await search({ parentId: null }, ['children']);
  const withUnitsBelow = (some: StructureUnit[] = []): StructureUnit[] =>
    some.flatMap((one) => [one, ...withUnitsBelow(one.children)]);
  expect(total).toBe(68);
  const all = withUnitsBelow(units);
  expect(all).toHaveLength(2000);
  expect(Math.max(...all.map(({ level = 0 }) => level))).toBe(12);
  expect(new Set(all.map(({ status }) => status))).toEqual(new Set(['ACTIVE', 'PENDING', 'ENDED']));
  const company = sandbox.world.company('A10120')!;
  const structure = structuresOf(sandbox.world).structureOf(company);
  expect(structure.refusalsFrom('2020-01-01')).toEqual([]);
});

test('A moved unit stays below its former parent until the day before the move', async () => {
  const from = await unit('010');
  const to = await unit('011');
  const added = await change({ action: 'ADD', parentId: from.id, startDate: day(2), ...newLabel });
  expect(added.unit).toMatchObject({ status: 'PENDING', unitNumber: '900' });
  const moved = await change({
    action: 'MOVE',
    organizationUnitId: added.unit.id,
    parentId: to.id,
    effectiveDate: day(9),
  });
  expect(moved.unit.effectivityTimeline).toMatchObject([
    { type: 'ADDED', isRemovable: false, enteredBy: 'Ruth Amsel', parentName: '010 - Branch 010' },
    { type: 'MOVED', isRemovable: true, effectiveDate: day(9), parentName: '011 - Branch 011' },
  ]);
  expect(await numbersBelow(from.id, day(1))).not.toContain('900');
  expect(await numbersBelow(from.id, day(2))).toContain('900');
  expect(await numbersBelow(from.id, day(8))).toContain('900');
  expect(await numbersBelow(from.id, day(9))).not.toContain('900');
  for (const days of [1, 2, 8]) expect(await numbersBelow(to.id, day(days))).not.toContain('900');
  expect(await numbersBelow(to.id, day(9))).toContain('900');
  expect((await search({ searchText: 'new 900' }, [], ashland)).units).toHaveLength(1);

  const timelineId = moved.unit.effectivityTimeline![1]!.id;
  await change({ action: 'REMOVE_ACTIVITY', organizationUnitId: added.unit.id, timelineId });
  expect(await numbersBelow(from.id, day(9))).toContain('900');
});

test.each<[code: string, createChange: (find: typeof unit) => Promise<Sent>]>([
  [
    'AFTER_PARENT_END',
    async (find) => ({
      action: 'ADD',
      parentId: (await find('062')).id,
      startDate: day(0),
      ...newLabel,
    }),
  ],
  [
    'BEFORE_PARENT_START',
    async (find) => ({
      action: 'ADD',
      parentId: (await find('063')).id,
      startDate: day(0),
      ...newLabel,
    }),
  ],
  [
    'NUMBER_TAKEN',
    async () => ({
      action: 'ADD',
      parentId: null,
      startDate: day(0),
      unitNumber: '010',
      unitName: 'Twin',
    }),
  ],
  [
    'BELOW_ITSELF',
    async (find) => ({
      action: 'MOVE',
      effectiveDate: day(5),
      organizationUnitId: (await find('010')).id,
      parentId: (await find('010-08')).id,
    }),
  ],
  [
    'TOO_DEEP',
    async (find) => ({
      action: 'MOVE',
      effectiveDate: day(5),
      organizationUnitId: (await find('010')).id,
      parentId: (await find('011')).id,
    }),
  ],
  [
    'LATER_CHANGES',
    async (find) => ({
      action: 'EDIT',
      organizationUnitId: (await find('001-31')).id,
      effectiveDate: day(5),
      ...newLabel,
    }),
  ],
  [
    'HAS_CHILDREN',
    async (find) => ({
      action: 'END',
      organizationUnitId: (await find('010')).id,
      effectiveDate: day(5),
    }),
  ],
  [
    'NOT_THERE',
    async (find) => ({
      action: 'EDIT',
      organizationUnitId: (await find('063')).id,
      effectiveDate: day(5),
      ...newLabel,
    }),
  ],
  [
    'HAS_COME',
    async (find) => {
      const { id, effectivityTimeline = [] } = await find('001-31');
      return {
        action: 'REMOVE_ACTIVITY',
        organizationUnitId: id,
        timelineId: effectivityTimeline[1]!.id,
      };
    },
  ],
])('Refuses a change with %s and leaves the structure unchanged', async (code, createChange) => {
  const all = () =>
    search({ parentId: null, effectiveDate: day(5) }, ['children', 'effectivityTimeline']);
  const before = await all();
  const refused = await change(await createChange(unit));
  expect(refused).toMatchObject({ http: 422, codes: [code] });
  expect(await all()).toEqual(before);
});

test('A unit’s end date can’t be removed if the unit would then outlast its parent', async () => {
  const { id, effectivityTimeline = [] } = await unit('062-01');
  const timelineId = effectivityTimeline.find(({ type }) => type === 'ENDED')!.id;
  const refused = await change({ action: 'REMOVE_ACTIVITY', organizationUnitId: id, timelineId });
  expect(refused.codes).toEqual(['AFTER_PARENT_END']);
});

test('Sending the same change twice adds only one unit', async () => {
  const addition: Sent = { action: 'ADD', parentId: null, startDate: day(0), ...newLabel };
  const first = await change(addition, 'same');
  const again = await change(addition, 'same');
  expect(again).toEqual(first);
  expect((await search({ searchText: '900' })).total).toBe(1);
});

test('Copying a unit also copies all units below it, with new numbers', async () => {
  const { id } = await unit('010');
  const { unit: copied } = await change({
    action: 'COPY',
    organizationUnitId: id,
    parentId: null,
    startDate: day(3),
    withChildren: true,
    ...newLabel,
  });
  const originals = await search({ searchText: '010-' });
  const copies = await search({ searchText: '900-' });
  expect(copies.total).toBe(originals.total);
  expect(await numbersBelow(copied.id, day(2))).toEqual([]);
  const numbers = await numbersBelow(copied.id, day(3));
  expect(numbers.length).toBe((await numbersBelow(id)).length);
});

test('Search finds units by words in their number or name, and lists at most 250', async () => {
  expect((await search({ searchText: 'night 001' })).units).toMatchObject([
    { unitName: 'Night team' },
  ]);
  expect((await search({ searchText: 'counter' })).units).toHaveLength(192);
  expect(await search({ searchText: '00' })).toMatchObject({ units: [], largeDataset: true });
});

test('A company can take over the group’s structure, either shared or as its own copy', async () => {
  const linkedCompanies = async () => {
    const { content } = await ask('group', `GET ${elkton}/orgstructures?ceid=E0125`);
    return content.map(({ qelCaid }: { qelCaid: string }) => qelCaid);
  };
  const copyStructure = ({ isLinked, startDate }: { isLinked: boolean; startDate: string }) =>
    ask('group', `POST ${elkton}/orgstructures/copy`, {
      requestId: `c${isLinked}`,
      sourceCaid: 'A10120',
      startDate,
      isLinked,
    });
  const countOn = async (days: number) =>
    (await search({ effectiveDate: day(days) }, [], elkton)).total;
  expect(await linkedCompanies()).toHaveLength(11);
  expect(await linkedCompanies()).not.toContain('A10125');
  expect(await countOn(0)).toBe(5);

  await copyStructure({ isLinked: false, startDate: day(4) });
  expect(await countOn(3)).toBe(5);
  expect(await countOn(4)).toBeGreaterThan(1900);
  await change({ action: 'ADD', parentId: null, startDate: day(4), ...newLabel });
  expect((await search({ searchText: '900', effectiveDate: day(4) }, [], elkton)).total).toBe(0);

  await copyStructure({ isLinked: true, startDate: day(0) });
  expect(await linkedCompanies()).toContain('A10125');
  expect((await search({ searchText: '900' }, [], elkton)).total).toBe(1);
});

test('A user of a single company can only view the structure that its group shares', async () => {
  const { world } = sandbox;
  const rights = (username: string, caid: string) => {
    const user = world.users.find((one) => one.username === username)!;
    const { components } = entitlementsByCompany(world, user)[caid]!;
    const { visible, enabled, enableFull } = components![structureRight]!;
    return { visible, enabled, enableFull };
  };
  expect(rights('markets', 'A10120')).toEqual({
    visible: true,
    enabled: true,
    enableFull: false,
  });
  const allRights = { visible: true, enabled: true, enableFull: true };
  expect(rights('group', 'A10120')).toEqual(allRights);
  const addition = {
    caid: 'A10120',
    requestId: 'r',
    action: 'ADD',
    parentId: null,
    startDate: day(0),
    ...newLabel,
  };
  expect((await ask('markets', `POST ${markets}/orgunits`, addition)).http).toBe(403);
  expect(rights('admin', 'A10071').visible).toBe(false);
  await ask('admin', 'POST /sandbox/features', {
    caid: 'A10071',
    on: ['ENTERPRISE_ORGANIZATIONS'],
  });
  expect(rights('admin', 'A10071')).toEqual(allRights);
});
