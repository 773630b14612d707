import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { statusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { PayCategory } from '../../src/operations/operations';

function open(username = 'admin') {
  const account = timeAccount(signIn(username).company);
  const layouts = async () =>
    (await account.call('ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER', {})).CustomLayouts;
  const categories = async () =>
    await account.rows('ADMIN.TIMETRACK.TIMECARD.GET_PAY_CATEGORIES', {});
  const save = (
    CustomLayoutName: string,
    CustomLayoutColumnList: readonly PayCategory[],
    CustomLayoutID = 0,
  ) =>
    account.call('ADMIN.TIMETRACK.CUSTOMLAYOUT.UPSERT_CUSTOM_LAYOUT_FOR_USER', {
      CustomLayoutName,
      CustomLayoutColumnList,
      CustomLayoutID,
    });
  const anybody = {
    FromDate: '2026-03-02T00:00:00',
    ToDate: '2026-03-15T23:59:59',
    UserSearchString: '',
    SortAscending: true,
    EmployeeFilterTypes: [],
    EmployeeCustomFilterId: 0,
    SelectedOrgFilterIds: [],
    SelectedEmployeeStatusFilterIds: [],
    IncludedEmployeesUserIds: [],
    ItemsPerPage: 1,
    PageNumber: 1,
  };
  const columns = async (CustomLayoutID: number) =>
    (await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', { ...anybody, CustomLayoutID }))
      .CustomLayoutColumns;
  return { account, layouts, categories, save, columns };
}

test('A layout can be created, changed, made the default and deleted', async () => {
  const { account, layouts, categories, save, columns } = open();
  const all = await categories();
  const { CustomLayoutID: id = 0 } = await save(' Friday ', all);
  expect(await columns(id)).toEqual(
    all.map((one, index) => ({ ...one, OrdinalPosition: index + 1 })),
  );
  await account.call('ADMIN.TIMETRACK.CUSTOMLAYOUT.SET_DEFAULT_LAYOUT', { CustomLayoutID: id });
  await save('Fridays', all.slice(0, 2).reverse(), id);
  expect((await columns(id))!.map(({ Name = '' }) => Name)).toEqual(['Work', '']);
  expect((await layouts())!.filter(({ IsDefault }) => IsDefault)).toMatchObject([
    { CustomLayoutID: id, Name: 'Fridays' },
  ]);
  await account.call('ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT', { CustomLayoutID: id });
  expect((await layouts())!.some((one) => one.IsDefault || one.CustomLayoutID === id)).toBe(false);
  expect((await save('Next', [])).CustomLayoutID).toBeGreaterThan(id);
});

const column = { TypeID: 2, EntityID: '20', Name: 'Vacation', IsTotal: false } as const;
const regular = { TypeID: 6, EntityID: '1', Name: '', IsTotal: true } as const;
test.each<[what: string, name: string, columns: PayCategory[], id?: number]>([
  ['has no name', ' ', [column]],
  ['has a name that is too long', 'x'.repeat(31), [column]],
  ['is sent twice', 'overtime', [column]],
  ['shows what the company doesn’t have', 'Mine', [{ ...column, EntityID: '99' }]],
  ['shows the same twice', 'Mine', [regular, { ...regular, IsTotal: false }]],
  ['is the standard one', 'Mine', [column], -1],
])('Refuses a layout that %s', async (_, name, columns, id) => {
  const { layouts, save } = open();
  const before = await layouts();
  await expect(save(name, columns, id)).rejects.toMatchObject({
    statusCode: statusCodes.INVALID_REQUEST,
  });
  expect(await layouts()).toEqual(before);
});
