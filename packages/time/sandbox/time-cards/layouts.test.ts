import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { serviceStatusCodes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import type { PayCategory } from '../../src/operations/operations';

function open(username = 'admin') {
  const account = timeAccount(signIn(username).company);
  const listLayouts = async () => {
    const { CustomLayouts } = await account.call(
      'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER',
      {},
    );
    return CustomLayouts!;
  };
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
  const columnsOf = async (CustomLayoutID: number) => {
    const { CustomLayoutColumns } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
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
      CustomLayoutID,
    });
    return CustomLayoutColumns!;
  };
  return { account, listLayouts, save, columnsOf };
}

test('A layout can be created, changed, made the default and deleted', async () => {
  const { account, listLayouts, save, columnsOf } = open();
  const categories = await account.rows('ADMIN.TIMETRACK.TIMECARD.GET_PAY_CATEGORIES', {});
  const { CustomLayoutID: id = 0 } = await save(' Friday ', categories);
  expect(await columnsOf(id)).toEqual(
    categories.map((one, index) => ({ ...one, OrdinalPosition: index + 1 })),
  );
  await account.call('ADMIN.TIMETRACK.CUSTOMLAYOUT.SET_DEFAULT_LAYOUT', { CustomLayoutID: id });
  await save('Fridays', categories.slice(0, 2).reverse(), id);
  const changedColumns = await columnsOf(id);
  expect(changedColumns.map(({ Name = '' }) => Name)).toEqual(['Work', '']);
  const layouts = await listLayouts();
  const defaultLayouts = layouts.filter(({ IsDefault }) => IsDefault);
  expect(defaultLayouts).toMatchObject([{ CustomLayoutID: id, Name: 'Fridays' }]);
  await account.call('ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT', { CustomLayoutID: id });
  const layoutsLeft = await listLayouts();
  expect(layoutsLeft.filter(({ IsDefault }) => IsDefault)).toEqual([]);
  expect(layoutsLeft.map(({ CustomLayoutID }) => CustomLayoutID)).not.toContain(id);
  const nextLayout = await save('Next', []);
  expect(nextLayout.CustomLayoutID).toBeGreaterThan(id);
});

const column = { TypeID: 2, EntityID: '20', Name: 'Vacation', IsTotal: false } as const;
const regular = { TypeID: 6, EntityID: '1', Name: '', IsTotal: true } as const;
test.each<{ what: string; name: string; columns: PayCategory[]; id?: number }>([
  { what: 'without a name', name: ' ', columns: [column] },
  { what: 'whose name is too long', name: 'x'.repeat(31), columns: [column] },
  { what: 'whose name exists already', name: 'overtime', columns: [column] },
  {
    what: 'with a column that the company doesn’t have',
    name: 'Mine',
    columns: [{ ...column, EntityID: '99' }],
  },
  {
    what: 'with the same column twice',
    name: 'Mine',
    columns: [regular, { ...regular, IsTotal: false }],
  },
  { what: 'that replaces the standard one', name: 'Mine', columns: [column], id: -1 },
])('Refuses a layout $what', async ({ name, columns, id }) => {
  const { listLayouts, save } = open();
  const layoutsBefore = await listLayouts();
  await expect(save(name, columns, id)).rejects.toMatchObject({
    statusCode: serviceStatusCodes.INVALID_REQUEST,
  });
  expect(await listLayouts()).toEqual(layoutsBefore);
});
