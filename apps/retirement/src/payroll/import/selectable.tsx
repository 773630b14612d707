import { Fact } from '@vandrel/framework/kit/facts';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { Columns } from '@vandrel/framework/list';
import { codeText } from '@vandrel/framework/locale';
import type { SelectableEmployee } from '../../shared/contribution-records';
import { RowCard } from '../../shared/row-card';
import { nameColumn, rowPersonWithNumber } from '../../shared/row-person';
import type { Key } from '../texts/en';

interface RowProps {
  row: SelectableEmployee;
}

const Name = rowPersonWithNumber(
  'retirement.import.payroll.select.table.rowHeader.desc.id' satisfies Key,
);

const hasLeft = ({ employeeStatus }: SelectableEmployee) => employeeStatus === 'T';
const participationOf = (row: SelectableEmployee) =>
  hasLeft(row) ? 'TERMINATED' : row.participationStatus;

function Participation({ row }: RowProps) {
  const status = participationOf(row);
  return (
    <QelStatusIndicator
      statusType={status === 'ENROLLED' ? 'SUCCESS' : undefined}
      text={codeText('retirement.enrollment.', status)}
    />
  );
}
function Employment({ row }: RowProps) {
  return codeText('retirement.import.payroll.employeeStatus.', row.employeeStatus);
}

export const selectableColumns = {
  name: nameColumn('retirement.payrolls.employee' satisfies Key, Name),
  payrollNumber: { text: 'retirement.payrolls.employee', search: true, hidden: true },
  participation: {
    text: 'retirement.import.payroll.select.table.mobile.participation',
    sort: 'asc',
    draw: Participation,
    value: (row) => codeText('retirement.enrollment.', participationOf(row)),
  },
  maskedSsn: { text: 'retirement.import.payroll.select.table.mobile.ssn', search: true },
  employeeStatus: {
    text: 'retirement.import.payroll.select.table.mobile.employeeStatus',
    sort: 'asc',
    draw: Employment,
  },
} as const satisfies Columns<SelectableEmployee>;

/** An employee who can be selected, as a card for narrow screens. */
export const SelectableCard = ({ row }: RowProps) => (
  <RowCard name={<Name row={row} />}>
    <Fact label={selectableColumns.participation.text}>
      <Participation row={row} />
    </Fact>
    <Fact label={selectableColumns.maskedSsn.text}>{row.maskedSsn}</Fact>
    <Fact label={selectableColumns.employeeStatus.text}>
      <Employment row={row} />
    </Fact>
  </RowCard>
);
