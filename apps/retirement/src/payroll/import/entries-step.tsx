import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { optionsFilter } from '@vandrel/framework/filters';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { sumOf } from '../../shared/amounts';
import type { ImportedEmployee } from '../../shared/contribution-records';
import { SumFoot } from '../../shared/sum-foot';
import { amountText } from '../../shared/typed-cell';
import { EntryCard, entryColumns, loanAndTotalColumns } from '../entries';
import { ids } from '../ids';
import { loanColumnCount, withdrawnFor } from '../sums';
import type { Key } from '../texts/en';
import { columnNames } from './columns';
import { editEntry } from './entry-dialog';
import type { PayrollImport } from './payroll-import';
import { ImportStepBanner } from './step-banner';
import { useImportPayroll } from './wizard';

const id = ids.IMPORT_PAYROLL;

interface RowProps {
  row: ImportedEmployee;
}

const states = {
  missing: 'retirement.import.payroll.state.missing',
  complete: 'retirement.import.payroll.state.complete',
} as const satisfies Record<string, Key>;
const stateOf = ({ impactedColumns = [] }: ImportedEmployee): keyof typeof states =>
  impactedColumns.length > 0 ? 'missing' : 'complete';

function State({ row }: RowProps) {
  const text = useText<Key>();
  if (stateOf(row) === 'complete') return text('retirement.import.payroll.state.complete');
  const missingNames = columnNames(row.impactedColumns!).map((name) => text(name));
  return <QelStatusIndicator statusType="WARNING" text={missingNames.join(', ')} />;
}

function Actions({ row }: RowProps) {
  const text = useText<Key>();
  const { payroll } = useImportPayroll();
  const edit = {
    text: 'retirement.import.payroll.selectAdd.table.rowHeaders.menu.editEntry',
    autoId: id.EDIT_ENTRY,
    onClick: () => editEntry({ payroll, employee: row }),
  };
  return (
    <QelRowMenu
      label={text(
        'retirement.annualTotals.actionsFor',
        lastNameFirst(row.lastName, row.firstName) || row.employeeNumber,
      )}
      autoId={`${id.MENU}.${row.employeeNumber}`}
      options={() => [edit]}
    />
  );
}

const entriesOf = (payroll: PayrollImport) =>
  list<ImportedEmployee>()({
    key: ({ employeeNumber }) => `${employeeNumber}`,
    subject: () => payroll.draft?.importId,
    load: async () => payroll.employees,
    columns: {
      ...entryColumns,
      state: { text: 'retirement.import.payroll.state', sort: 'desc', value: stateOf, draw: State },
    },
    extraColumns: () => ({
      ...loanAndTotalColumns(
        loanColumnCount(payroll.employees, payroll.status?.planMaxAllowedLoans),
      ),
      actions: {
        text: 'retirement.payrolls.actions',
        hasTools: true,
        value: () => undefined,
        draw: Actions,
      },
    }),
    filters: { state: optionsFilter(states) },
    sortedBy: 'name',
    staysWhenSorted: true,
    size: 10,
    sizes: [10, 50, 200],
    onChange: (changed) => reaction(() => payroll.status, changed),
  });

/** The step in which the user corrects and completes the entries of the employees. */
export const EntriesStep = observer(function EntriesStep() {
  const text = useText<Key>();
  const { payroll } = useImportPayroll();
  const entries = useController(() => entriesOf(payroll));
  const isFromFile = payroll.draft?.submissionType === 'file';
  const missingCount = payroll.incomplete.length;
  const showMissing = () => {
    entries.filters.edit({ state: ['missing'] });
    entries.filters.apply();
  };
  useEffect(() => {
    // After the last entry is completed, the list shows all employees again.
    if (missingCount === 0) entries.showAll();
  }, [missingCount, entries]);
  return (
    <>
      <ImportStepBanner
        icon="quon-i-document-note-01"
        title={
          isFromFile
            ? 'retirement.import.payroll.edit.info.banner.title'
            : 'retirement.import.payroll.addInfo.banner.title'
        }
        desc={
          isFromFile
            ? 'retirement.import.payroll.edit.info.banner.desc'
            : 'retirement.import.payroll.addInfo.banner.desc'
        }
      />
      {missingCount > 0 && (
        <QelAlert status="WARNING" text={text('retirement.import.payroll.missing', missingCount)}>
          <QelButton
            size="small"
            text="retirement.import.payroll.missing.show"
            onClick={showMissing}
          />
        </QelAlert>
      )}
      <section className="retirement-part">
        <h2>{text('retirement.import.payroll.selectAdd.title')}</h2>
        <QelList
          list={entries}
          autoId={id.ENTRIES}
          label="retirement.import.payroll.selectAdd.title"
          narrowRow={(row) => (
            <EntryCard
              row={row}
              more={stateOf(row) === 'missing' && <State row={row} />}
              actions={<Actions row={row} />}
            />
          )}
          empty={
            <QelEmptyStateMessage
              icon="search_people"
              title="retirement.import.payroll.select.none"
            />
          }
        />
      </section>
      <SumFoot
        label={text('retirement.payrolls.withdrawn')}
        sum={amountText(sumOf(payroll.employees.map(withdrawnFor)))}
      >
        <StepFoot disabled={missingCount > 0} />
      </SumFoot>
    </>
  );
});
