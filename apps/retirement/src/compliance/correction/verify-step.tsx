import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import { ContributionRunWithMissingDataBanner } from '../../allocations/missing-data-banner';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { CorrectionFoot } from './correction-foot';
import { useCorrection } from './wizard';

const views = {
  adpAcp: {
    texts: 'retirement.verifyStepPage',
    bannerId: ids.ADP_ACP.REVIEW_CENSUS_BANNER,
    checkId: ids.ADP_ACP.VERIFY_CHECK,
    inputId: ids.ADP_ACP.VERIFY_CHECK_INPUT,
    continueId: ids.ADP_ACP.CONTINUE_BTN,
  },
  topHeavy: {
    texts: 'retirement.topHeavyVerifyStep',
    bannerId: undefined,
    checkId: ids.TOP_HEAVY.VERIFY_CHECK,
    inputId: ids.TOP_HEAVY.VERIFY_CHECK_INPUT,
    continueId: ids.TOP_HEAVY.CONTINUE_BTN,
  },
} as const;

/**
 * The step in which the user confirms that the employee data is correct. Without that, no
 * correction can be sent.
 */
export const CorrectionVerifyStep = observer(function CorrectionVerifyStep() {
  const text = useText<Key>();
  const wizard = useCorrection();
  const { failed, offer, isVerified, isQnecToBeFunded, steps } = wizard;
  const { texts, bannerId, checkId, inputId, continueId } = views[failed.test];
  const allocation = offer.options?.find((option) => option.allocation)?.allocation;
  return (
    <>
      <PictureBanner
        icon="quon-i-people-people-01"
        title={`${texts}.banner.title` satisfies Key}
        text={`${texts}.banner.message` satisfies Key}
        data-testid={bannerId}
      />
      {allocation && (
        <ContributionRunWithMissingDataBanner
          allocation={allocation}
          nextStepText={'retirement.correction.lacksData' satisfies Key}
          context={{ caller: 'compliance' }}
        />
      )}
      <div className="correction-check zrt-container" data-testid={checkId}>
        <label className="qel-check">
          <input
            type="checkbox"
            name="option"
            data-testid={inputId}
            checked={isVerified}
            onChange={() => wizard.verify()}
          />
          {text(`${texts}.checkbox.label`)}
        </label>
      </div>
      <CorrectionFoot
        next={
          isQnecToBeFunded
            ? 'retirement.verifyStepPage.button.continue.label.fundQnec'
            : `${texts}.button.continue.label`
        }
      >
        <QelButton
          kind="primary"
          text={`${texts}.button.continue` satisfies Key}
          autoId={continueId}
          disabled={!isVerified}
          loading={steps.isBusy}
          onClick={() => void steps.next()}
        />
      </CorrectionFoot>
    </>
  );
});
