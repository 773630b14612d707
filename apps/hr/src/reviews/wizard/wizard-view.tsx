import '../reviews.css';
import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { HrHeader } from '../../stage/header';
import { useStage } from '../../stage/hr-stage';
import { capital, reviewFactsOf } from '../analytics/words';
import { removeReview } from '../lists/remove';
import type { ReviewStep } from './steps';
import { ReviewWizard, ReviewWizardContext } from './wizard';

export const ReviewWizardView = observer(function ReviewWizardView() {
  const stage = useStage();
  const wizard = useController(() => new ReviewWizard(stage));
  const { draft, isStored } = wizard;
  const removing = useAction(async () => {
    const { review } = wizard.draft!;
    const { currentStep, company } = wizard.steps;
    const { analyticsName, analyticsSource = analyticsName }: ReviewStep =
      wizard.views[currentStep!.id];
    const editedType = currentStep?.id === 'questions' ? capital(wizard.editedReviewerType) : '';
    const source = `Human Resources: Performance: Edit Review: ${analyticsSource}${editedType}`;
    const isDeleted = await removeReview(
      company!,
      { ...review, reviewId: review.reviewId! },
      { ...reviewFactsOf(review), source, review },
    );
    if (!isDeleted || !wizard.steps.company) return;
    wizard.draft!.markAsSaved();
    stage.forget('prIndividualReviewView', `${review.reviewId}`);
    await stage.open(
      stage.hasWayBackTo('prClosedReviewView') ? 'prClosedReviewView' : 'prPerformanceView',
    );
  });
  const newTitle = draft?.review.isCopy ? 'reviews.wizard.copy' : 'reviews.create';
  const header = (
    <HrHeader
      titleKey={isStored ? 'reviews.wizard.change' : newTitle}
      information={isStored ? draft?.review.title : undefined}
      actions={
        isStored && (
          <QelButton
            kind="tertiary"
            destructive
            text="qel.core.label.delete"
            loading={removing.isRunning}
            onClick={() => void removing.run()}
          />
        )
      }
    />
  );
  return (
    <ReviewWizardContext value={wizard}>
      <QelSteps
        steps={wizard.steps}
        header={header}
        failedHeader="reviews.wizard.failed"
        className="reviews-wizard"
        errorId="save-review-error"
      />
    </ReviewWizardContext>
  );
});
