import '../account.css';
import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { observable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { AccountEntry } from '../../shared/account-records';
import { rels } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { Participant } from '../../shared/records';
import { ask } from '../../shared/remote';
import { logUnknownCodes } from './detail-views';
import { AccountEntryCell, dayOf, EntryCard, type OpenEntryId } from './entry';

/** The page with all changes and requests in an employee's account. */
export function AccountActivityApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.activity}>
      {({ employee }) => <Entries employee={employee!} />}
    </RetirementPageFrame>
  );
}

async function entriesOf(employee: Participant) {
  const entries = await ask.rows<AccountEntry>(employee, rels.activity);
  logUnknownCodes(entries);
  return entries;
}

const entryList = (employee: Participant, openId: OpenEntryId) =>
  list<AccountEntry>()({
    key: ({ transactionId }) => transactionId,
    subject: () => employee.employeeNumber,
    load: () => entriesOf(employee),
    columns: {
      createdDate: {
        text: 'retirement.employeeData.accountActivity.page.tableColumn.date',
        value: dayOf,
        sort: 'desc',
        date: 'medium',
      },
      transactionDescription: {
        text: 'retirement.employeeData.accountActivity.page.tableColumn.action',
        sort: 'asc',
        search: true,
        draw: ({ row }) => <AccountEntryCell row={row} openId={openId} />,
      },
      confirmationCode: {
        text: 'retirement.employeeData.accountActivity.page.tableColumn.confirmationNumber',
        search: true,
      },
    },
    sortedBy: 'createdDate',
    remember: 'retirement.accountActivity',
  });

const Entries = observer(function Entries({ employee }: { employee: Participant }) {
  const [openId] = useState(() => observable.box<string>());
  const entries = useController(() => entryList(employee, openId));
  return (
    <QelList
      list={entries}
      label="retirement.employeeData.accountActivity.page.list"
      narrowRow={(row) => <EntryCard row={row} openId={openId} />}
      empty={
        <QelEmptyStateMessage
          icon="quon-i-time-calendar-01"
          title="retirement.employeeData.accountActivity.page.list.none"
          description="retirement.employeeData.accountActivity.page.list.noneText"
        />
      }
    />
  );
});
