import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { round } from 'es-toolkit';
import type { AnsweredSection, CompletedAssessment } from '../../data/assessments';
import { isWeighted } from '../../reviews/model/scoring';
import { averageScore, percentOf, sectionPercent, totalPercent } from '../scores';
import type { Key } from '../texts/en';

interface SummaryCardProps
  extends Pick<CompletedAssessment, 'averageScore' | 'overallScore' | 'maximumScore'> {
  sections: readonly AnsweredSection[];
  /** The highest possible score of a question. */
  highest: number;
  isInDrawer?: boolean;
}

/**
 * Shows the average and the total of the scores, both while they are entered and in a completed
 * assessment.
 */
export function SummaryCard({
  sections,
  highest,
  isInDrawer,
  averageScore: average,
  overallScore,
  maximumScore,
}: SummaryCardProps) {
  const text = useText<Key>();
  const view = isInDrawer ? 'assessmentDrawer' : 'prAssessmentQuestionsView';
  const id = `vandrel.app.humanresources.views.performanceManagement.${view}.summaryCard`;
  const isKnown = overallScore !== undefined && maximumScore !== undefined;
  const total = isKnown ? percentOf(overallScore, maximumScore) : totalPercent(sections, highest);
  return (
    <QelCard
      autoId={id}
      header={
        `vandrel.app.humanresources.performanceReview.assessmentSummaryCard.header${isInDrawer ? 'Drawer' : ''}` satisfies Key
      }
    >
      <Facts align="end">
        <Fact label="assessments.average">{`${round(average ?? averageScore(sections), 1)}`}</Fact>
        {isWeighted({ sections }) &&
          sections.map((section, index) => (
            <Fact key={index} label={section.name || text('assessments.section', index + 1)}>
              {text('assessments.ofPercent', sectionPercent(section, highest), section.weight ?? 0)}
            </Fact>
          ))}
        <Fact label="assessments.total" isTotal>
          {`${total}%`}
        </Fact>
      </Facts>
    </QelCard>
  );
}
