import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { sortBy } from 'es-toolkit';
import type { PersonShare } from '../../allocations/rows';
import { nameColumn, RowPerson } from '../../shared/row-person';
import { amountText } from '../../shared/typed-cell';
import { ids } from '../ids';
import type { Key } from '../texts/en';

function Employee({ row: { firstName, lastName, payrollNumber = '--' } }: { row: PersonShare }) {
  const text = useText<Key>();
  return (
    <RowPerson firstName={firstName} lastName={lastName}>
      {text('retirement.compliance.employeeTable.id')}: {payrollNumber}
    </RowPerson>
  );
}

const Amount = ({ row: { total = 0 } }: { row: PersonShare }) => total > 0 && amountText(total);

const listOf = (rows: readonly PersonShare[]) =>
  list<PersonShare>()({
    key: ({ key }) => key,
    // Employees with the same last name are sorted by first name.
    load: async () => sortBy(rows, [({ firstName = '' }) => firstName.toLocaleLowerCase()]),
    columns: {
      name: nameColumn('retirement.correction.name' satisfies Key, Employee),
      total: { text: 'retirement.correction.amount', money: true, sort: 'desc', draw: Amount },
    },
    sortedBy: 'name',
    size: 10,
  });

/** The table with the employees and the amount that each one gets. */
export function CorrectionEmployeeTable({ rows }: { rows: readonly PersonShare[] }) {
  const people = useController(() => listOf(rows));
  return (
    <QelCard header="retirement.correction.people">
      <QelList
        list={people}
        label="retirement.correction.peopleList"
        autoId={ids.CORRECTION.TABLE}
        empty={<QelEmptyStateMessage title="retirement.correction.peopleNone" />}
      />
    </QelCard>
  );
}
