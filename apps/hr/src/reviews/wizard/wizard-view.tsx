import '../reviews.css';
import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { HrHeader } from '../../stage/header';
import { useStage } from '../../stage/hr-stage';
import { removeReview } from '../lists/remove';
import { capital, toldOf } from '../reports/words';
import type { ReviewStep } from './steps';
import { ReviewWizard, WizardContext } from './wizard';

/** A review that is set up or changed, step by step. */
export const ReviewWizardView = observer(function ReviewWizardView() {
  const stage = useStage();
  const wizard = useController(() => new ReviewWizard(stage));
  const { draft, isStored } = wizard;
  const removing = useAction(async () => {
    const { review } = wizard.draft!;
    const { shown, company } = wizard.steps;
    const asked = shown?.id === 'questions' ? capital(wizard.asked ?? '') : '';
    const { source: from, reported }: ReviewStep = wizard.views[shown!.id];
    const source = `Human Resources: Performance: Edit Review: ${from ?? reported}${asked}`;
    const isGone = await removeReview(company!, { ...review, reviewId: review.reviewId! }, { ...toldOf(review), source, review });
    if (!isGone || !wizard.steps.company) return;
    wizard.draft!.settle();
    stage.forget('prIndividualReviewView', `${review.reviewId}`);
    await stage.open(stage.leadsBackTo('prClosedReviewView') ? 'prClosedReviewView' : 'prPerformanceView');
  });
  const header = (
    <HrHeader
      titleKey={isStored ? 'reviews.wizard.change' : draft?.review.isCopy ? 'reviews.wizard.copy' : 'reviews.create'}
      information={isStored ? draft?.review.title : undefined}
      actions={
        isStored && (
          <QelButton kind="tertiary" destructive text="qel.core.label.delete" loading={removing.isOn} onClick={() => void removing.run()} />
        )
      }
    />
  );
  return (
    <WizardContext value={wizard}>
      <QelSteps
        steps={wizard.steps}
        header={header}
        failedHeader="reviews.wizard.failed"
        className="reviews-wizard"
        errorId="save-review-error"
      />
    </WizardContext>
  );
});
