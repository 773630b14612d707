import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelRadios } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { useState } from 'react';
import type { Key } from './texts/en';

type Answer = 'yes' | 'no';
const names = [
  'setup.requests.wizard.first',
  'setup.requests.wizard.second',
] as const satisfies readonly Key[];

export function HasPaidPeopleWizard() {
  const text = useText<Key>();
  const [step, setStep] = useState(0);
  const [answer, setAnswer] = useState<Answer>();
  return (
    <>
      {step === 0 && (
        <>
          <PictureBanner
            icon="quon-i-document-doclistpen-01"
            title="setup.requests.bannerTitle"
            text="setup.requests.bannerMessage"
          />
          <QelCard header="setup.requests.testHeader">
            <QelRadios<Answer>
              name="q1"
              label="Have you paid anyone in 2024?"
              value={answer}
              options={[
                ['yes', 'Yes'],
                ['no', 'No'],
              ]}
              onChange={setAnswer}
            />
          </QelCard>
        </>
      )}
      {step === 1 && (
        <QelCard header={names[1]}>
          <p>
            {text(answer === 'yes' ? 'setup.requests.wizard.paid' : 'setup.requests.wizard.unpaid')}
          </p>
        </QelCard>
      )}
      <div className="setup-requests-foot">
        {step > 0 && (
          <span>
            Return to: {text(names[0])} <QelButton text="Back" onClick={() => setStep(0)} />
          </span>
        )}
        <span>
          {step === 0 && <>Next up: {text(names[1])} </>}
          <QelButton
            kind="primary"
            text={step === 0 ? 'Continue' : 'Finish'}
            disabled={!answer}
            onClick={() => setStep(1)}
          />
        </span>
      </div>
    </>
  );
}
