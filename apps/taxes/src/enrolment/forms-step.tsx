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
  const forms = useController(() => new EnrolmentAddressEditor(guide));
  const { canChange, enrolment } = guide;
  const isEditing = canChange && forms.isEditing;
  return (
    <QelForm id="tax-payments-forms" className="taxes-payments-step">
      <Banner icon="quon-i-document-doclistpen-01" name="forms" />
      {isEditing && (
        <QelCard autoId={ids.forms} header="taxes.payments.forms">
          <div className="taxes-payments-fields">
            <AddressFields
              value={forms.value}
              onFieldsChange={forms.change}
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
            <ChangeButton onClick={forms.startEditing} autoId={`${ids.forms}.change`} />
          }
        >
          <Address {...enrolment.address} />
        </QelCard>
      )}
      {!canChange && (
        <LockedCard autoId={`${ids.forms}.accessLocked`} header="taxes.payments.step.forms" />
      )}
      <StepFoot work={canChange ? forms.store : undefined} />
    </QelForm>
  );
});

const Address = ({ addressLine1, addressLine2, city, state, zipCode }: PhysicalAddress) => (
  <address>
    {addressLine1}
    <br />
    {addressLine2 && (
      <>
        {addressLine2}
        <br />
      </>
    )}
    {city}, {state} {zipCode}
  </address>
);
