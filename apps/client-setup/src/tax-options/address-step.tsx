import { noAddress } from '@vandrel/company/address';
import { AddressFields } from '@vandrel/company/address-fields';
import type { NewAddress } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { TaskForm, useTask } from '../frame/task';
import { StepCard } from '../steps/step-card';
import { taxOptionService } from './options-service';

const addressOf = async (caid: string) => ({ address: await taxOptionService.address({ caid }) });

/** The task for the company's street address. Tax agencies don't send mail to a PO box. */
export function AddressStep() {
  const { company } = useTask();
  const { load } = useController(() => loadOnce(() => addressOf(company.caid)));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={4} />}>
      {({ address }) => <AddressForm stored={address} />}
    </QelLoad>
  );
}

function AddressForm({ stored }: { stored: NewAddress | undefined }) {
  const { company } = useTask();
  const edit = useController(
    () =>
      new EditForm<{ address: NewAddress }>({
        start: { address: { ...noAddress, ...stored } },
        loadCurrent: async () => {
          const { address } = await addressOf(company.caid);
          return address && { address: { ...noAddress, ...address } };
        },
        isStored: stored !== undefined,
        about: company.name,
        save: (form) => taxOptionService.saveAddress({ caid: company.caid }, form),
      }),
  );
  return (
    <TaskForm edit={edit}>
      {({ address }) => (
        <StepCard header="setup.options.address" description="setup.options.address.text">
          <AddressFields
            value={address}
            storedAddress={stored}
            isCountryFixed
            isStreetOnly
            onFieldsChange={(fields) => edit.change({ address: { ...address, ...fields } })}
          />
        </StepCard>
      )}
    </TaskForm>
  );
}
