import { QelCard } from '@vandrel/framework/kit/card';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { AgencyDetails } from './agency-details';
import { Banner } from './banner';
import { useGuide } from './guide';
import { ids } from './ids';
import { Question } from './question';
import type { Key } from './texts/en';

/** The guide keeps the choice, so nothing is lost when the user leaves the step. */
const neverDirty = () => false;

/** The step that asks whether the firm should pay the agency. */
export const DecisionStep = observer(function DecisionStep() {
  const guide = useGuide();
  const { canChange, choice } = guide;
  const isDeclined = choice === 'decline';
  const save = () => (isDeclined ? guide.decline() : guide.saveStep());
  return (
    <QelForm id="tax-payments-decision" className="taxes-payments-step" isDirty={neverDirty}>
      <Banner icon="quon-i-building-bank-01" name="decision" />
      <Comparison />
      <Question
        autoId={ids.choice}
        name="choice"
        label="taxes.payments.choice"
        value={choice}
        options={[
          ['enrol', 'taxes.payments.choice.enrol'],
          ['decline', 'taxes.payments.choice.decline'],
        ]}
        onChange={guide.choose}
      />
      <AgencyDetails />
      <StepFoot
        work={canChange ? save : undefined}
        onDone={() => (isDeclined ? guide.tellDeclined() : undefined)}
      />
    </QelForm>
  );
});

/** The services of the firm for this agency. The company already has the first one. */
const services: readonly { name: Key; isIncludedNow: boolean }[] = [
  { name: 'taxes.payments.offer.calculated', isIncludedNow: true },
  { name: 'taxes.payments.offer.paid', isIncludedNow: false },
  { name: 'taxes.payments.offer.filed', isIncludedNow: false },
  { name: 'taxes.payments.offer.notices', isIncludedNow: false },
];

function Comparison() {
  const text = useText<Key>();
  return (
    <QelCard className="taxes-payments-comparison">
      <table className="zrt-table">
        <thead>
          <tr>
            <th scope="col">{text('taxes.payments.offer')}</th>
            <th scope="col">{text('taxes.payments.offer.now')}</th>
            <th scope="col">{text('taxes.payments.offer.then')}</th>
          </tr>
        </thead>
        <tbody>
          {services.map(({ name, isIncludedNow }) => (
            <tr key={name}>
              <th scope="row">{text(name)}</th>
              <YesOrNoCell isYes={isIncludedNow} />
              <YesOrNoCell isYes />
            </tr>
          ))}
        </tbody>
      </table>
    </QelCard>
  );
}

function YesOrNoCell({ isYes }: { isYes: boolean }) {
  const text = useText<Key>();
  return (
    <td data-done={isYes}>
      <QelIcon name={isYes ? 'control-checkmark' : 'cross-close'} />
      <span className="sr-only">{text(isYes ? 'taxes.payments.yes' : 'taxes.payments.no')}</span>
    </td>
  );
}
