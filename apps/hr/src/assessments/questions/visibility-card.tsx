import { today } from '@vandrel/core/day';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { AssessmentQuestions } from '../../data/assessments';
import { dueStatusOfDay } from '../../reviews/model/days';
import { dayIn } from '../../reviews/model/local-time';
import type { Key } from '../texts/en';

const card = 'vandrel.app.humanresources.performanceReview.assessmentReviewVisibilityCard';
const id =
  'vandrel.app.humanresources.views.performanceManagement.prAssessmentQuestionsView.assessmentReviewVisibilityCard';

/** Tells from which day the reviewee can read the assessment. */
export function VisibilityCard({ from }: { from: AssessmentQuestions['effectiveVisibilityDate'] }) {
  const text = useText<Key>();
  const dates = useDates();
  const day = dayIn(from);
  const visibilityText = () => {
    if (!day || day <= today()) return text(`${card}.visibleUponCompletion`);
    return dueStatusOfDay(day) === 'tomorrow'
      ? text(`${card}.visibleTomorrow`)
      : text(`${card}.visibleOnDate`, dates.day(day));
  };
  return (
    <QelCard
      header={<span data-vndlautoid={`${id}.header`}>{text(`${card}.header`)}</span>}
      description={<span data-vndlautoid={`${id}.subHeader`}>{text(`${card}.subHeader`)}</span>}
    >
      <p className="assessments-visible">
        <QelIcon name="eye-open" autoId={`${id}.icon`} />
        <span data-vndlautoid={`${id}.visibleDate`}>{visibilityText()}</span>
      </p>
    </QelCard>
  );
}
