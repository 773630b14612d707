import { useController } from '@vandrel/framework/controller';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { omit } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { createContext, useContext, useState } from 'react';
import { retirementApps } from '../shared/codes';
import type { PayrollSubmission } from '../shared/contribution-records';
import { Downloads } from '../shared/downloads';
import { hidesPay } from '../shared/pay-figures';
import type { PlanCompany } from '../shared/records';
import { dayText, slashedDayText } from '../shared/typed-cell';
import { asListColumns, TypedCard, type TypedColumns } from '../shared/typed-columns';
import { ids } from './ids';
import {
  downloadPayrollDetails,
  loadHistory,
  PAYROLLS_CHANGED,
  type SubmissionPageContext,
} from './payrolls';
import type { Key } from './texts/en';

const id = ids.PAYROLL_APP.HISTORY;

const HistoryContext = createContext<{ company: PlanCompany; downloads: Downloads } | undefined>(
  undefined,
);

interface RowProps {
  row: PayrollSubmission;
}

function CheckDate({ row: { checkDate } }: RowProps) {
  return <span className="qel-list-name">{slashedDayText(checkDate)}</span>;
}

const Actions = observer(function Actions({ row }: RowProps) {
  const text = useText<Key>();
  const { company, downloads } = useContext(HistoryContext)!;
  const { confirmationNumber, checkDate } = row;
  const submission: SubmissionPageContext = { confirmationNumber, checkDate };
  const download = () =>
    void downloads.save(confirmationNumber, () => downloadPayrollDetails(company, submission));
  const options = () => {
    const available: RowMenuOption[] = [];
    if (isAppAvailable(retirementApps.payrollDetails))
      available.push({
        text: 'retirement.historySummaryTable.cell.action.viewDetails',
        autoId: id.VIEW_DETAILS,
        onClick: () => openApp(retirementApps.payrollDetails, submission),
      });
    // Most values in the file reveal pay.
    if (!hidesPay(company))
      available.push({
        text: 'retirement.historySummaryTable.cell.action.exportInfo',
        autoId: id.EXPORT_INFO,
        disabled: downloads.isSaving(confirmationNumber),
        onClick: download,
      });
    return available;
  };
  return (
    <QelRowMenu
      label={text('retirement.payrolls.actionsFor', dayText(checkDate), confirmationNumber)}
      autoId={`${id.MENU}.${confirmationNumber}`}
      options={options}
    />
  );
});

const columns = {
  submitDate: { text: 'retirement.payrolls.submitDate', type: 'dateCell', sort: 'desc' },
  totalAmount: { text: 'retirement.payrolls.totalAmount', type: 'currencyCell', sort: 'desc' },
  confirmationNumber: {
    text: 'retirement.payrolls.confirmationNumber',
    type: 'textCell',
    search: true,
  },
} as const satisfies TypedColumns<PayrollSubmission>;

const columnsFor = (company: PlanCompany) =>
  hidesPay(company) ? omit(columns, ['totalAmount']) : columns;

const listFor = (company: PlanCompany) =>
  list<PayrollSubmission>()({
    key: ({ confirmationNumber }) => confirmationNumber,
    subject: () => company.companyId,
    load: () => loadHistory(company),
    columns: {
      checkDate: { text: 'retirement.payrolls.checkDate', sort: 'desc', draw: CheckDate },
      ...asListColumns(columnsFor(company)),
      actions: {
        text: 'retirement.payrolls.actions',
        hasTools: true,
        value: () => undefined,
        draw: Actions,
      },
    },
    size: 10,
    remember: 'retirement.payrolls',
    follows: PAYROLLS_CHANGED,
  });

/** The list of payrolls that the plan has received. */
export function PayrollHistory({ company }: { company: PlanCompany }) {
  const text = useText<Key>();
  const submissions = useController(() => listFor(company));
  const [downloads] = useState(() => new Downloads());
  return (
    <section className="retirement-part">
      <h2>{text('retirement.payrolls')}</h2>
      <HistoryContext value={{ company, downloads }}>
        <QelList
          list={submissions}
          label="retirement.payrolls"
          autoId={id.TABLE}
          narrowRow={(row) => (
            <TypedCard row={row} columns={columnsFor(company)} actions={<Actions row={row} />}>
              <CheckDate row={row} />
            </TypedCard>
          )}
          empty={
            <QelEmptyStateMessage
              icon="quon-i-money-coins-01"
              title="retirement.payrolls.none"
              description="retirement.payrolls.noneText"
            />
          }
        />
      </HistoryContext>
    </section>
  );
}
