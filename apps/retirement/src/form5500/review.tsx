import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { codeText, useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { observer } from 'mobx-react-lite';
import { FindingsPanel, isFault } from './filing/findings-panel';
import { CheckFailure, FormFailure } from './form-failure';
import { form5500TestIds } from './ids';
import type { PageStatusType } from './records';
import type { Key } from './texts/en';
import { useForm5500 } from './wizard';

const statusTypes: Record<PageStatusType, string> = {
  NOT_STARTED: 'WAITING',
  IN_PROGRESS: 'INFORMATION',
  ACTION_REQUIRED: 'WARNING',
  COMPLETE: 'SUCCESS',
  CONFIRMED: 'SUCCESS',
};

/** Shows all pages of the return with their status, and the open findings. */
export const Review = observer(function Review() {
  const text = useText<Key>();
  const { canSave, filing, isFiled } = useForm5500();
  const reason = isFiled || filing.status === 'FILED' ? 'form5500.filed' : 'form5500.onlyLook';
  return (
    <>
      {!canSave && <p>{text(reason)}</p>}
      <ReviewMessages />
      <ReviewPageList />
      <ReviewNextButton />
    </>
  );
});

const ReviewMessages = observer(function ReviewMessages() {
  const text = useText<Key>();
  const { findings, isValidationPending } = useForm5500();
  const hasFindings = findings.some(({ isReviewError }) => isReviewError);
  return (
    <>
      <FormFailure />
      <CheckFailure />
      {hasFindings && <FindingsPanel review />}
      {!hasFindings && isValidationPending && (
        <div role="status">
          <span className="sr-only">{text('form5500.checking')}</span>
          <QelSkeleton className="zrt-container" rows={1} />
        </div>
      )}
    </>
  );
});

const ReviewPageList = observer(function ReviewPageList() {
  const text = useText<Key>();
  const form = useForm5500();
  const [firstPage] = form.pages;
  const hasAttachmentFault = form.findings.some(
    (finding) => finding.isAttachmentsError && isFault(finding),
  );
  return (
    <QelCard>
      {form.pages.length === 0 && <p>{text('form5500.noPages')}</p>}
      <QelCardList>
        {form.pages.map((page) => {
          const status = form.statusOf(page);
          const id = `${page.pageId}`;
          return (
            <QelRow
              key={id}
              autoId={testId(form5500TestIds.REVIEW_LIST.SECTION_BUTTON, id)}
              onOpen={() => void form.openPage(page.pageId)}
            >
              <span
                className="form5500-page"
                data-testid={testId(form5500TestIds.REVIEW_LIST.SECTION_TITLE, id)}
              >
                {page.displayName}
              </span>
              <QelStatusIndicator
                autoId={testId(form5500TestIds.REVIEW_LIST.SECTION_STATUS, id)}
                statusType={statusTypes[status]}
                text={codeText('form5500.status.', status)}
              />
              <QelIcon name="arrow-line-right" />
            </QelRow>
          );
        })}
        {firstPage && (
          <QelRow onOpen={() => void form.openAttachStep(firstPage.pageId)}>
            <span className="form5500-page">{text('form5500.attachments')}</span>
            {hasAttachmentFault && (
              <QelStatusIndicator
                statusType={statusTypes.ACTION_REQUIRED}
                text="form5500.status.ACTION_REQUIRED"
              />
            )}
            <QelIcon name="arrow-line-right" />
          </QelRow>
        )}
      </QelCardList>
    </QelCard>
  );
});

const ReviewNextButton = observer(function ReviewNextButton() {
  const text = useText<Key>();
  const form = useForm5500();
  if (!form.canSubmit || form.pages.length === 0) return null;
  return (
    <div className="form5500-foot">
      <p>
        <strong>
          {text('retirement.compliance.5500.masterButtonPanel.nextButtonLabelDescriptor')}
        </strong>
        <br />
        {text('retirement.compliance.5500.masterButtonPanel.nextButtonLabel')}
      </p>
      <QelButton
        kind="primary"
        text="retirement.compliance.5500.masterButtonPanel.nextButtonText"
        loading={form.isValidationPending}
        onClick={() => void form.openSubmitStep()}
      />
    </div>
  );
});
