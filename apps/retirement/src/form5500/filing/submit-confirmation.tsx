import { QelButton } from '@vandrel/framework/kit/button';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { QuonIllustratedMessage } from '@vandrel/quon/react/illustrated-message';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef, useState } from 'react';
import { Downloads } from '../../shared/downloads';
import { can } from '../../shared/remote';
import { type Filing, filingRels, type Submission } from '../records';
import { ids } from './ids';
import { download5500Report } from './reports';
import type { Key } from './texts/en';

const id = ids.SUBMIT_CONFIRM;

/**
 * Returns for example "December 25, 2026 at 8:06 AM EST". The time is included, as it can decide
 * whether a deadline was met.
 */
const momentOf = (submissionDate: string) =>
  dateFormat({
    year: 'numeric',
    month: 'long',
    day: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
    timeZoneName: 'short',
  }).format(new Date(submissionDate));

interface ConfirmationProps extends Partial<Submission> {
  filing: Filing;
  onViewFilingStatus(): void;
}

export const SubmitConfirmation = observer(function SubmitConfirmation(props: ConfirmationProps) {
  const { filing, id: submissionId, submissionDate, onViewFilingStatus } = props;
  const text = useText<Key>();
  const [downloads] = useState(() => new Downloads());
  const messageRef = useRef<HTMLElementTagNameMap['quon-illustrated-message']>(null);
  // The button that had the focus is gone, so the confirmation takes the focus.
  useLayoutEffect(() => messageRef.current?.focus(), []);
  return (
    <div className="zrt-container">
      <QuonIllustratedMessage ref={messageRef} tabIndex={-1} className="form5500-confirmed">
        <span slot="top">
          <QelIcon name="notification-checked" />
        </span>
        <h2 slot="caption">
          {submissionDate
            ? text(
                'retirement.compliance.5500.submitConfirm.heading',
                filing.filingYear,
                momentOf(submissionDate),
              )
            : text('form5500.submitted', filing.filingYear)}
        </h2>
        <div slot="description">
          <p>{text('retirement.compliance.5500.submitConfirm.desc1')}</p>
          <p>{text('retirement.compliance.5500.submitConfirm.desc2')}</p>
          {submissionId && (
            <p>{text('retirement.compliance.5500.submitConfirm.desc3', submissionId)}</p>
          )}
        </div>
        {can(filing, filingRels.report) && (
          <QelButton
            icon="zarnet-i-doc-type-pdf"
            autoId={id.DOWNLOAD}
            text="retirement.compliance.5500.submitConfirm.button.download"
            loading={downloads.isSaving('')}
            onClick={() => void downloads.save('', () => download5500Report(filing))}
          />
        )}
        <QelButton
          kind="primary"
          autoId={id.VIEW_STATUS}
          text="retirement.compliance.5500.submitConfirm.button.viewStatus"
          onClick={onViewFilingStatus}
        />
      </QuonIllustratedMessage>
    </div>
  );
});
