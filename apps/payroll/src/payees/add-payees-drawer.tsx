import { analytics } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { translator } from '@vandrel/framework/locale';
import type { PayeeRecord } from '@vandrel/payroll/records';
import { addPayees } from '@vandrel/payroll/saving';
import { payrollService } from '@vandrel/payroll/service';
import { observer } from 'mobx-react-lite';
import { PayrollPayee } from '../model/payroll-payee';
import { payrollDimensions } from '../services/payroll-analytics';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import type { AddPayeesAnswer, AddPayeesContext } from './drawer-contexts';
import type { Key } from './texts/en';

const textOf = translator();

const autoId = 'vandrel.app.payroll.drawer.addPayees';

const statuses: Readonly<Record<string, Key>> = {
  Active: 'payroll.payees.status.Active',
  Inactive: 'payroll.payees.status.Inactive',
  Terminated: 'payroll.payees.status.Terminated',
  Transferred: 'payroll.payees.status.Transferred',
};

function personOf(record: PayeeRecord): PickedPerson {
  const payee = new PayrollPayee(record, new Set());
  const status = record.worker?.employmentStatusType?.name;
  const details = [
    status && textOf(statuses[status] ?? status),
    payee.getEmploymentId(),
    record.agencyInfo?.agencyType,
  ];
  return {
    id: record.pk,
    name: payee.getFullNameV2({ isFirstNameFirst: true }),
    detail: details.filter(Boolean).join(' · '),
    picture: record.worker?.workerImgGuid,
  };
}

const addPayeesAnalytics = analytics(payrollDimensions, {
  addPayees: (count: number) => ({ action: 'Payees added', shown: count }),
});

const loadCandidates = () => payrollService.payeesToAdd(inject(PayrollState).key);
async function loadPeopleToAdd() {
  const candidates = await loadCandidates();
  return candidates.map(personOf);
}
async function selectWorker(workerId: string) {
  const candidates = await loadCandidates();
  const selected = candidates.filter(({ worker }) => worker?.workerID?.entityKey === workerId);
  return { people: selected.map(personOf) };
}

async function add(people: readonly PickedPerson[]): Promise<AddPayeesAnswer | undefined> {
  const state = inject(PayrollState);
  const { key } = state;
  const pks = people.map(({ id }) => id);
  await state.mustBeOpen();
  const records = await inject(PayEntryStateManager).reloadOnFailure(addPayees(key, pks));
  // Another payroll has been opened meanwhile.
  if (!state.isOpen(key)) return undefined;
  const payees = inject(PayEntryStateManager).addPayees(records);
  addPayeesAnalytics.addPayees(payees.length);
  return { payees };
}

const createEdit = () =>
  new EditDrawer<{ people: readonly PickedPerson[] }, AddPayeesContext>({
    open: ({ workerId }) => (workerId ? selectWorker(workerId) : { people: [] }),
    save: ({ people }) => add(people),
    returnsResult: true,
    toast: 'payroll.payees.add.done',
    skipsLeaveQuestion: true,
  });

/**
 * Adds workers who aren't in the payroll by default, such as former employees who get a last check.
 */
export const AddPayeesDrawer = observer(function AddPayeesDrawer() {
  const edit = useController(createEdit);
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.payees.add"
      subtitle="payroll.payees.add.text"
      save="payroll.payees.add.save"
      canSave={Boolean(edit.value?.people.length)}
    >
      {() => (
        <PersonPicker
          {...edit.field('people')}
          multiple
          autoId={`${autoId}.people`}
          label="payroll.payees.add.people"
          load={loadPeopleToAdd}
          empty={<QelEmptyStateMessage title="payroll.payees.add.nobody" />}
        />
      )}
    </EditDrawerFrame>
  );
});
