import { provide } from '@vandrel/framework/injector';
import { expect, test, vi } from 'vitest';
import { TimeAccount, timeAccount } from '../account/account';
import { expiration, TimeCacheService } from '../cache/cache';
import { signIn } from '../for-tests/for-tests';
import {
  LaborLevels,
  laborLevels,
  orgDetailsOf,
  unitOf,
  workDetailsOfBooking,
} from './labor-levels';

const detail = (
  DetailID: number,
  DetailName: string,
  OrdinalPosition: number,
  IsHomeLaborLevel = false,
) => ({
  DetailID,
  DetailName,
  LaborLevelID: OrdinalPosition + 50,
  OrdinalPosition,
  IsHomeLaborLevel,
});
const unit = (LLDetailID: number, above: number | null) => ({
  LLDetailID,
  DetailName: `${LLDetailID}`,
  parent: above === null ? null : { LLDetailID: above },
});
const levels = new LaborLevels(
  [
    detail(1, 'Bakery', 1, true),
    detail(2, 'Main Street', 2, true),
    detail(3, 'Shop', 3),
    detail(5, 'Lost', 3),
    detail(6, 'Bar', 2),
    detail(7, 'Grill', 3),
    detail(-1, 'none', 14),
    detail(70, 'Wedding', 14),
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
  ['the chosen unit', 0, 3, 'Shop'],
  ['the unit above it', 52, 3, 'Main Street'],
  ['the unit at the top', 51, 3, 'Bakery'],
  ['a unit that is above the level itself', 53, 2, 'Main Street'],
  ['a unit whose way up is not known', 51, 5, 'Lost'],
  ['the same where it ends further up', 51, 7, 'Grill'],
  ['job costing, whatever unit is chosen', 64, 3, 'Wedding'],
  ['nothing for what is unassigned: each screen has its own word for it', 0, -1, ''],
  ['a level that the company does not have', 99, 3, ''],
])('Names the place of work by %s', (_, DisplayedOrgUnit, LaborLevelDetailID, name) => {
  expect(
    levels.nameOf(
      { LaborLevelDetailID, JobCostingDetailID: 70, LaborDistributionDetailID: 0 },
      { DisplayedOrgUnit },
    ),
  ).toBe(name);
});

test('A department whose name exists twice is shown with its branch', () => {
  const below = (LLDetailID: number, above?: number) => ({
    LLDetailID,
    DetailName: '',
    parent: above ? { LLDetailID: above } : null,
  });
  const branches = new LaborLevels(
    [
      detail(1, 'Main Street', 1),
      detail(2, 'Harbor', 1),
      detail(3, 'Shop', 2),
      detail(4, 'Shop', 2),
      detail(5, 'Office', 2),
    ],
    [below(1), below(2), below(3, 1), below(4, 2), below(5, 2)],
  );
  const shown = [3, 4, 5].map((id) =>
    branches.nameOf({
      LaborLevelDetailID: id,
      JobCostingDetailID: -1,
      LaborDistributionDetailID: -1,
    }),
  );
  expect(shown).toEqual(['Main Street / Shop', 'Harbor / Shop', 'Office']);
});

test('Units are listed in tree order, and Unassigned is offered only where work can stay unassigned', () => {
  expect(levels.units.map((one) => one.LLDetailID)).toEqual([1, 2, 3, 4, 5, -1, 6, 7]);
  expect(levels.home?.DetailName).toBe('Main Street');
  expect(levels.choices(14, 'Unassigned').map((one) => one.DetailName)).toEqual([
    'Unassigned',
    'Wedding',
  ]);
  expect(levels.choices(15, 'Unassigned')).toEqual([]);
});

test('Units with the same name are told apart by their parent units', () => {
  const tree: [name: string, above: number | null][] = [
    ['Bakery', null],
    ['Main Street', 0],
    ['Shop', 1],
    ['Office', 1],
    ['Harbor', 0],
    ['Shop', 4],
    ['Bar', 5],
    ['Bar', 2],
    ['Bar', 2],
  ];
  const found = new LaborLevels(
    [],
    tree.map(([DetailName, above], id) => ({ ...unit(id, above), DetailName })),
  );
  expect(found.units.map((one) => found.uniqueNameOf(one))).toEqual([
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
  expect(new LaborLevels([detail(-1, 'none', 14)], []).isEmpty).toBe(true);
  expect(new LaborLevels([detail(-1, 'none', 14), detail(70, 'Wedding', 14)], []).isEmpty).toBe(
    false,
  );
});

test.each([
  ['a company with both', levels, 0, ['unit Shop', 'job Wedding']],
  ['one that wants to see the job', levels, 64, ['unit Wedding']],
  [
    'one without departments',
    new LaborLevels([detail(-1, 'none', 14), detail(70, 'Wedding', 14)], []),
    0,
    ['job Wedding'],
  ],
])('Lists the unit and job of booked work for %s', (_, levels, DisplayedOrgUnit, names) => {
  const details = { LaborLevelDetailID: 3, JobCostingDetailID: 70, LaborDistributionDetailID: -1 };
  expect(levels.namesOf(details, { DisplayedOrgUnit }).map((one) => one.join(' '))).toEqual(names);
});

test('A unit without a name in the hierarchy gets the name from its details', () => {
  expect(
    new LaborLevels([detail(3, 'Shop', 1)], [{ LLDetailID: 3, parent: null }]).units[0]!.DetailName,
  ).toBe('Shop');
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
  expect(unitOf(details)).toBe(Math.max(unit, 0));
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
  const none = await laborLevels(timeAccount(company), '2026-03-05');
  expect(none.assignments).toEqual([]);
  expect(none.units).toEqual([]);
  expect(none.usual.LaborLevelDetailID).toBe(-1);
});

test('Departments that were loaded for several days come from the cache on the next visit', async () => {
  const { company, bodiesSentTo } = signIn('bookkeeper');
  const kept = new Map<string, any>();
  const get = async (name: readonly string[]) => kept.get(`${name}`);
  const set = async (name: readonly string[], value: unknown) => void kept.set(`${name}`, value);
  provide(TimeCacheService, new TimeCacheService({ get, set }));
  const { caid, ssoCaid, userGuid } = timeAccount(company);
  const days = ['2026-12-14', '2026-12-24', '2026-12-27'];
  const visit = () => {
    const account = new TimeAccount(caid, ssoCaid, userGuid, false);
    return Promise.all(days.map((day) => laborLevels(account, day)));
  };
  const first = await visit();
  expect(await visit()).toEqual(first);
  expect(bodiesSentTo('GET_LABORLEVEL_HIERARCHY_FOR_DATE')).toHaveLength(days.length);
});

test('An employee who is transferred while the page is open books work on the new department', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { company, world } = signIn('bookkeeper');
  const home = async () => (await laborLevels(timeAccount(company), '2026-12-21')).home?.DetailName;
  const { people } = world.company('A10071')!;
  const [adaeze, marisol] = ['W1013', 'W1000'].map(
    (weid) => people.find((one) => one.weid === weid)!,
  );
  expect(await home()).toBe('Office');
  adaeze!.unit = marisol!.unit;
  vi.setSystemTime(Date.now() + expiration);
  expect(await home()).toBe('Bakery');
});
