import '../shared/lead.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { useCompany } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { PEOPLE } from '@vandrel/people/adding';
import { canOpenPerson, openPerson } from '@vandrel/people/drawers';
import { useMayEnterTaxId } from '@vandrel/people/tax-id';
import { observer } from 'mobx-react-lite';
import { createContext, useContext, useState } from 'react';
import { TAX_TASKS_CHANGED, taxCenter } from '../shared/client';
import type { WorkerWithoutNumber } from '../shared/records';
import { TaxPage } from '../shared/tax-page';
import { ids } from './ids';
import { agreedToRemind, createReminderAction, listedNameOf, nameOf } from './reminders';
import type { Key } from './texts/en';

/**
 * The page with workers whose Social Security number is missing. It shows who has been reminded.
 */
export function TaxCenterMissingSSNApp() {
  useSubappRegistration();
  return (
    <TaxPage title="taxes.numbers.title" testId={ids.page}>
      {({ isEnabled }) => <Workers canRemind={isEnabled} />}
    </TaxPage>
  );
}

const workerList = () =>
  list<WorkerWithoutNumber>()({
    key: ({ weid }) => weid,
    load: (company) => taxCenter.withoutNumber({ caid: company.caid }),
    columns: {
      name: { text: 'taxes.numbers.name', value: listedNameOf, sort: 'asc', search: true },
      employeeId: { text: 'taxes.numbers.id', sort: 'asc', search: true },
      reminder: { text: 'taxes.numbers.reminder', draw: Reminder },
    },
    sortedBy: 'name',
    follows: [TAX_TASKS_CHANGED, PEOPLE],
  });

interface ReminderTools {
  canRemind: boolean;
  action: ReturnType<typeof createReminderAction>;
}
const ReminderContext = createContext<ReminderTools | undefined>(undefined);

function Workers({ canRemind }: { canRemind: boolean }) {
  const text = useText<Key>();
  const workers = useController(workerList);
  const [action] = useState(createReminderAction);
  const company = useCompany();
  const mayEnter = useMayEnterTaxId();
  const open = ({ weid }: WorkerWithoutNumber) => void openPerson({ ssoCaid: company.caid, weid });
  return (
    <ReminderContext value={{ canRemind, action }}>
      <p className="taxes-lead">
        {text(canRemind ? 'taxes.numbers.why' : 'taxes.numbers.onlyLook')}{' '}
        {mayEnter && text('taxes.numbers.enter')}
      </p>
      <QelList
        list={workers}
        label="taxes.numbers.title"
        autoId={ids.workers}
        onOpen={canOpenPerson() ? open : undefined}
        empty={
          <QelEmptyStateMessage
            icon="control-checkmark"
            title="taxes.numbers.none"
            description="taxes.numbers.noneText"
          />
        }
      />
    </ReminderContext>
  );
}

const Reminder = observer(function Reminder({ row }: { row: WorkerWithoutNumber }) {
  const text = useText<Key>();
  const { canRemind, action } = useContext(ReminderContext)!;
  const company = useCompany();
  if (row.isMissingSSNReminderOn)
    return <QelStatusIndicator statusType="SUCCESS" text="taxes.numbers.reminded" />;
  if (!row.employeeId) return text('taxes.numbers.noId');
  if (!canRemind) return text('taxes.numbers.notYet');
  const remind = async () => {
    const isAgreed = await agreedToRemind(row);
    if (isAgreed) await action.run(company.caid, row);
  };
  return (
    <QelButton
      size="small"
      loading={action.isRunningFor(company.caid, row)}
      waiting={action.isRunning}
      onClick={() => void remind()}
    >
      {text('taxes.numbers.remind')}
      <span className="sr-only">{nameOf(row)}</span>
    </QelButton>
  );
});
