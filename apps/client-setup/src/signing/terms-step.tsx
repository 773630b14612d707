import './signing-controller.css';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelCard } from '@vandrel/framework/kit/card';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { useTask } from '../frame/task';
import type { AgreementWizard } from './agreement-wizard';
import type { Key } from './texts/en';

/** The step in which the client accepts the terms. Staff can only read them. */
export function TermsStep() {
  const text = useText<Key>();
  const agreement = useTask() as AgreementWizard;
  const { isInternalUser } = agreement.company;
  return (
    <>
      <QelCard header="setup.terms" autoId="vandrel.cso.CsoMsaApp.termsOfUse">
        <div className="setup-signing">
          <p>{text('setup.terms.text')}</p>
          {isInternalUser && <QelAlert status="INFORMATION" text="setup.terms.staff" />}
        </div>
      </QelCard>
      <StepFoot
        text="setup.terms.accept"
        disabled={isInternalUser && !agreement.isCompleted}
        work={agreement.acknowledge}
      />
    </>
  );
}
