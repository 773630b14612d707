import { type Day, today } from '@vandrel/core/day';
import { openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelForm } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { retirementApps } from '../../shared/codes';
import { Downloads } from '../../shared/downloads';
import { LostAnswer } from '../../shared/lost-answer';
import { can } from '../../shared/remote';
import { dayText } from '../../shared/typed-cell';
import { type Filing, filingRels } from '../records';
import { useForm5500 } from '../wizard';
import { isFault } from './findings-panel';
import { ids } from './ids';
import { download5500Report } from './reports';
import { filingSite } from './settings';
import { MoreSigners, SignerCredentials } from './signer-fields';
import { Signing, signatureFormId } from './signing';
import { FilingSubmissions } from './submissions';
import { SubmitConfirmation } from './submit-confirmation';
import type { Key } from './texts/en';

const id = ids.SUBMIT_FORM;

/** The last step: it shows the return, who signs it, and whether it was filed. */
export const SubmitStep = observer(function SubmitStep() {
  const { company, filing } = useForm5500();
  const submission = inject(FilingSubmissions).submissionOf(company, filing);
  if (submission)
    return (
      <SubmitConfirmation
        {...submission}
        filing={filing}
        onViewFilingStatus={() => openApp(retirementApps.compliance)}
      />
    );
  return (
    <>
      {can(filing, filingRels.report) && <ReportPreview />}
      <SubmitForm />
      <FilingLearnMore />
    </>
  );
});

const ReportPreview = observer(function ReportPreview() {
  const { filing } = useForm5500();
  const [downloads] = useState(() => new Downloads());
  return (
    <QelCard
      header="retirement.compliance.5500.submitForm.preview.title"
      description="retirement.compliance.5500.submitForm.preview.description"
    >
      <QelButton
        icon="zarnet-i-doc-type-pdf"
        autoId={id.PREVIEW}
        text="retirement.compliance.5500.submitForm.preview.button"
        loading={downloads.isSaving('')}
        onClick={() => void downloads.save('', () => download5500Report(filing))}
      />
    </QelCard>
  );
});

/**
 * Returns the first day on which a return can be signed. It needs the numbers of the whole plan
 * year, which ends on the last day of the filing year or later.
 */
const firstDayToSign = ({ filingYear }: Filing): Day => `${filingYear + 1}-01-01`;

/** Users can leave the form without a question, as a signature is quickly entered again. */
const never = () => false;

const SubmitForm = observer(function SubmitForm() {
  const form = useForm5500();
  const [signing] = useState(() => new Signing(form));
  const containerRef = useRef<HTMLDivElement>(null);
  const hasFaults = form.visibleFindings.some(isFault);
  const { isSending, phase } = signing;
  const [firstDay] = useState(() => firstDayToSign(form.filing));
  const isEarly = today() < firstDay;
  return (
    <QelCard
      header="form5500.sign"
      actions={
        <>
          <QelButton
            text="retirement.compliance.5500.masterButtonPanel.backButtonText"
            autoId={id.BACK}
            disabled={isSending}
            onClick={() => void form.openReview()}
          />
          <QelButton
            kind="primary"
            type="submit"
            form={signatureFormId}
            text="retirement.compliance.5500.masterButtonPanel.submitButtonText"
            autoId={id.SUBMIT}
            loading={isSending}
            disabled={isEarly || hasFaults || phase === 'unknown'}
          />
        </>
      }
    >
      <div ref={containerRef} inert={isSending}>
        <QelForm
          id={signatureFormId}
          className="form5500-signature"
          isDirty={never}
          onSubmit={() => signing.submit(containerRef.current!.querySelector('form')!)}
        >
          {isEarly && (
            <QelAlert status="WARNING" text="form5500.submit.early" args={[dayText(firstDay)]} />
          )}
          {!isEarly && hasFaults && <QelAlert status="WARNING" text="form5500.submit.findings" />}
          <SignerCredentials signing={signing} type="ADMIN" />
          <MoreSigners signing={signing} />
        </QelForm>
      </div>
      <SubmitError signing={signing} />
    </QelCard>
  );
});

/** Shows why the return wasn't filed, or that the result is unknown. It scrolls into view. */
const SubmitError = observer(function SubmitError({ signing }: { signing: Signing }) {
  const containerRef = useRef<HTMLDivElement>(null);
  const { error, phase, reason } = signing;
  const isShown = error !== undefined || phase === 'unknown' || phase === 'notArrived';
  useEffect(() => {
    if (isShown) containerRef.current?.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
  }, [isShown]);
  if (!isShown) return null;
  return (
    <div ref={containerRef} className="form5500-unfiled">
      {error !== undefined && (
        <Failure header="retirement.compliance.5500.submitForm.error" text={reason} error={error} />
      )}
      <LostAnswer
        phase={phase}
        unknown="form5500.submit.unknown"
        notArrived="form5500.submit.notArrived"
        findOut={signing.findOut}
      />
    </div>
  );
});

/** Explains how a return is filed electronically. */
function FilingLearnMore() {
  const text = useText<Key>();
  return (
    <QelCard
      autoId={id.LEARN_MORE}
      header="retirement.compliance.5500.submitForm.learnMore.title"
      collapsible
      defaultOpen={false}
    >
      <div className="form5500-section">
        <p>{text('retirement.compliance.5500.submitForm.learnMore.description1')}</p>
        {filingSite && (
          <p>
            <strong>
              {text('retirement.compliance.5500.submitForm.learnMore.description2')}{' '}
              <a href={filingSite} target="_blank" rel="noreferrer">
                {new URL(filingSite, location.href).hostname}
              </a>{' '}
              {text('retirement.compliance.5500.submitForm.learnMore.description3')}
            </strong>
          </p>
        )}
        <p>{text('retirement.compliance.5500.submitForm.learnMore.description4')}</p>
      </div>
    </QelCard>
  );
}
