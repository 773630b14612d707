import { provide } from '@vandrel/framework/injector';
import { expect, test, vi } from 'vitest';
import { TimeAccount, timeAccount } from '../account/account';
import { expiration, TimeCacheService } from '../cache/cache';
import { signIn } from '../for-tests/for-tests';
import {
  LaborLevels,
  loadLaborLevels,
  orgDetailsOf,
  unitIdOf,
  workDetailsOfBooking,
} from './labor-levels';

/** A detail on a level. The ids of the levels are 51, 52 and so on. */
const detail = (DetailID: number, DetailName: string, level: number) => ({
  DetailID,
  DetailName,
  LaborLevelID: level + 50,
  OrdinalPosition: level,
  IsHomeLaborLevel: false,
});
const unit = (LLDetailID: number, parentId: number | null) => ({
  LLDetailID,
  DetailName: `${LLDetailID}`,
  parent: parentId === null ? null : { LLDetailID: parentId },
});
const noDetail = detail(-1, 'none', 14);
const wedding = detail(70, 'Wedding', 14);
/** Bakery / Main Street / Shop, and some units whose parents are incomplete. */
const levels = new LaborLevels(
  [
    { ...detail(1, 'Bakery', 1), IsHomeLaborLevel: true },
    { ...detail(2, 'Main Street', 2), IsHomeLaborLevel: true },
    detail(3, 'Shop', 3),
    detail(5, 'Lost', 3),
    detail(6, 'Bar', 2),
    detail(7, 'Grill', 3),
    noDetail,
    wedding,
    detail(80, 'Training', 15),
  ],
  [
    unit(3, 2),
    unit(1, null),
    unit(2, 1),
    unit(5, 4),
    unit(4, null),
    unit(-1, null),
    unit(7, 6),
    unit(6, 99),
  ],
);

test.each([
  { what: 'the chosen unit', levelId: 0, unitId: 3, name: 'Shop' },
  { what: 'its parent', levelId: 52, unitId: 3, name: 'Main Street' },
  { what: 'its top unit', levelId: 51, unitId: 3, name: 'Bakery' },
  { what: 'a unit above the shown level', levelId: 53, unitId: 2, name: 'Main Street' },
  { what: 'a unit whose parent is unknown', levelId: 51, unitId: 5, name: 'Lost' },
  { what: 'a unit whose parent’s parent is unknown', levelId: 51, unitId: 7, name: 'Grill' },
  { what: 'the job, whatever the unit is', levelId: 64, unitId: 3, name: 'Wedding' },
  { what: 'nothing if it is unassigned', levelId: 0, unitId: -1, name: '' },
  { what: 'nothing if the company lacks the level', levelId: 99, unitId: 3, name: '' },
])('Booked work is shown with the name of $what', ({ levelId, unitId, name }) => {
  const details = {
    LaborLevelDetailID: unitId,
    JobCostingDetailID: 70,
    LaborDistributionDetailID: 0,
  };
  expect(levels.nameOf(details, { DisplayedOrgUnit: levelId })).toBe(name);
});

test('A department whose name exists twice is shown with its branch', () => {
  const branches = new LaborLevels(
    [
      detail(1, 'Main Street', 1),
      detail(2, 'Harbor', 1),
      detail(3, 'Shop', 2),
      detail(4, 'Shop', 2),
      detail(5, 'Office', 2),
    ],
    [unit(1, null), unit(2, null), unit(3, 1), unit(4, 2), unit(5, 2)].map((entry) => ({
      ...entry,
      DetailName: '',
    })),
  );
  const shownName = (LaborLevelDetailID: number) =>
    branches.nameOf({ LaborLevelDetailID, JobCostingDetailID: -1, LaborDistributionDetailID: -1 });
  expect(shownName(3)).toBe('Main Street / Shop');
  expect(shownName(4)).toBe('Harbor / Shop');
  expect(shownName(5)).toBe('Office');
});

test('Units are listed in tree order, and Unassigned is offered only where work can stay unassigned', () => {
  expect(levels.units.map((one) => one.LLDetailID)).toEqual([1, 2, 3, 4, 5, -1, 6, 7]);
  expect(levels.homeUnit?.DetailName).toBe('Main Street');
  expect(levels.choices(14, 'Unassigned').map((one) => one.DetailName)).toEqual([
    'Unassigned',
    'Wedding',
  ]);
  expect(levels.choices(15, 'Unassigned')).toEqual([]);
});

test('Units with the same name are told apart by their parent units', () => {
  const named = (DetailName: string, id: number, parentId: number | null) => ({
    ...unit(id, parentId),
    DetailName,
  });
  const bakery = new LaborLevels(
    [],
    [
      named('Bakery', 0, null),
      named('Main Street', 1, 0),
      named('Shop', 2, 1),
      named('Office', 3, 1),
      named('Harbor', 4, 0),
      named('Shop', 5, 4),
      named('Bar', 6, 5),
      named('Bar', 7, 2),
      named('Bar', 8, 2),
    ],
  );
  expect(bakery.units.map((one) => bakery.uniqueNameOf(one))).toEqual([
    'Bakery',
    'Main Street',
    'Main Street / Shop',
    'Main Street / Shop / Bar',
    'Main Street / Shop / Bar',
    'Office',
    'Harbor',
    'Harbor / Shop',
    'Harbor / Shop / Bar',
  ]);
});

test('A company without departments can still book work on jobs', () => {
  expect(new LaborLevels([noDetail], []).isEmpty).toBe(true);
  expect(new LaborLevels([noDetail, wedding], []).isEmpty).toBe(false);
});

test.each([
  { what: 'a company with both', levels, names: ['unit Shop', 'job Wedding'] },
  {
    what: 'a company that shows the job as the unit',
    levels,
    DisplayedOrgUnit: 64,
    names: ['unit Wedding'],
  },
  {
    what: 'a company without departments',
    levels: new LaborLevels([noDetail, wedding], []),
    names: ['job Wedding'],
  },
])('Lists the unit and job of booked work for $what', ({ levels, DisplayedOrgUnit = 0, names }) => {
  const details = { LaborLevelDetailID: 3, JobCostingDetailID: 70, LaborDistributionDetailID: -1 };
  const found = levels.namesOf(details, { DisplayedOrgUnit });
  expect(found.map(([kind, name]) => `${kind} ${name}`)).toEqual(names);
});

test('A unit without a name in the hierarchy gets the name from its details', () => {
  const { units } = new LaborLevels([detail(3, 'Shop', 1)], [{ LLDetailID: 3, parent: null }]);
  expect(units[0]!.DetailName).toBe('Shop');
});

test.each([
  [3, [1, 2, 3]],
  [2, [1, 2, 0]],
  [5, [0, 0, 5]],
  [-1, [0, 0, 0]],
])('Work booked on unit %s has the path %j', (unit, path) => {
  const details = levels.pathTo(unit);
  expect([details.LLDetailID1, details.LLDetailID2, details.LLDetailID3]).toEqual(path);
  expect(Object.keys(details)).toHaveLength(11);
  expect(unitIdOf(details)).toBe(Math.max(unit, 0));
});

test('Work that isn’t booked anywhere is unassigned, whichever value the service uses for that', () => {
  const nowhere = { LaborLevelDetailID: -1, JobCostingDetailID: -1, LaborDistributionDetailID: -1 };
  expect(workDetailsOfBooking({ ...orgDetailsOf({}), JCDetailID: 0, LDDetailID: -1 })).toEqual(
    nowhere,
  );
});

test('A company without departments offers none, even if the service lacks the calls for them', async () => {
  const { company, conditions } = signIn('employee');
  conditions.add({ address: 'LABORLEVEL', status: 404 });
  const none = await loadLaborLevels(timeAccount(company), '2026-03-05');
  expect(none.assignments).toEqual([]);
  expect(none.units).toEqual([]);
  expect(none.usualWorkDetails.LaborLevelDetailID).toBe(-1);
});

test('Departments that were loaded for several days come from the cache on the next visit', async () => {
  const { company, bodiesSentTo } = signIn('bookkeeper');
  const stored = new Map<string, any>();
  const get = async (name: readonly string[]) => stored.get(`${name}`);
  const set = async (name: readonly string[], value: unknown) => void stored.set(`${name}`, value);
  provide(TimeCacheService, new TimeCacheService({ get, set }));
  const { caid, ssoCaid, userGuid } = timeAccount(company);
  const days = ['2026-12-14', '2026-12-24', '2026-12-27'];
  const visit = () => {
    const account = new TimeAccount(caid, ssoCaid, userGuid);
    return Promise.all(days.map((day) => loadLaborLevels(account, day)));
  };
  const first = await visit();
  expect(await visit()).toEqual(first);
  expect(bodiesSentTo('GET_LABORLEVEL_HIERARCHY_FOR_DATE')).toHaveLength(days.length);
});

test('An employee who is transferred while the page is open books work on the new department', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { company, world } = signIn('bookkeeper');
  const home = async () =>
    (await loadLaborLevels(timeAccount(company), '2026-12-21')).homeUnit?.DetailName;
  const personOf = (weid: string) =>
    world.company('A10071')!.people.find((person) => person.weid === weid)!;
  const bookkeeper = personOf('W1013');
  const baker = personOf('W1000');
  expect(await home()).toBe('Office');
  bookkeeper.unit = baker.unit;
  vi.setSystemTime(Date.now() + expiration);
  expect(await home()).toBe('Bakery');
});
