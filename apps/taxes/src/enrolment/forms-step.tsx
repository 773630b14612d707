import { AddressFields } from '@vandrel/company/address-fields';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelForm } from '@vandrel/framework/kit/form';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import type { PhysicalAddress } from '../shared/agency-records';
import { LockedCard } from '../shared/locked-card';
import { Banner } from './banner';
import { ChangeButton } from './change-button';
import { EnrolmentAddressEditor } from './enrolment-address-editor';
import { useGuide } from './guide';
import { ids } from './ids';

/**
 * The step that asks for the company's street address, for agencies that don't accept a post-office
 * box.
 */
export const FormsStep = observer(function FormsStep() {
  const guide = useGuide();
  const editor = useController(() => new EnrolmentAddressEditor(guide));
  const { canChange, enrolment } = guide;
  const isEditing = canChange && editor.isEditing;
  return (
    <QelForm id="tax-payments-forms" className="taxes-payments-step">
      <Banner icon="quon-i-document-doclistpen-01" name="forms" />
      {isEditing && (
        <QelCard autoId={ids.forms} header="taxes.payments.forms">
          <div className="taxes-payments-fields">
            <AddressFields
              value={editor.value}
              onFieldsChange={editor.change}
              isStreetOnly
              isCountryFixed
            />
          </div>
        </QelCard>
      )}
      {!isEditing && enrolment.address && (
        <QelCard
          autoId={ids.forms}
          header="taxes.payments.forms"
          headerActions={
            <ChangeButton onClick={editor.startEditing} autoId={`${ids.forms}.change`} />
          }
        >
          <Address address={enrolment.address} />
        </QelCard>
      )}
      {!canChange && (
        <LockedCard autoId={`${ids.forms}.accessLocked`} header="taxes.payments.step.forms" />
      )}
      <StepFoot work={canChange ? editor.save : undefined} />
    </QelForm>
  );
});

const Address = ({ address }: { address: PhysicalAddress }) => (
  <address>
    {address.addressLine1}
    <br />
    {address.addressLine2 && (
      <>
        {address.addressLine2}
        <br />
      </>
    )}
    {address.city}, {address.state} {address.zipCode}
  </address>
);
