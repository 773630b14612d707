import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelRadios } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { useState } from 'react';
import type { Key } from './texts/en';

type Answer = 'yes' | 'no';
const questionName: Key = 'setup.requests.wizard.first';
const resultName: Key = 'setup.requests.wizard.second';

export function HasPaidPeopleWizard() {
  const text = useText<Key>();
  const [step, setStep] = useState<'question' | 'result'>('question');
  const [answer, setAnswer] = useState<Answer>();
  return (
    <>
      {step === 'question' && (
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
      {step === 'result' && (
        <QelCard header={resultName}>
          <p>
            {text(answer === 'yes' ? 'setup.requests.wizard.paid' : 'setup.requests.wizard.unpaid')}
          </p>
        </QelCard>
      )}
      <div className="setup-requests-foot">
        {step === 'result' && (
          <span>
            Return to: {text(questionName)}{' '}
            <QelButton text="Back" onClick={() => setStep('question')} />
          </span>
        )}
        <span>
          {step === 'question' && <>Next up: {text(resultName)} </>}
          <QelButton
            kind="primary"
            text={step === 'question' ? 'Continue' : 'Finish'}
            disabled={!answer}
            onClick={() => setStep('result')}
          />
        </span>
      </div>
    </>
  );
}
