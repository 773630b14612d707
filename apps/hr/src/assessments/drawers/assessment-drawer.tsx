import '../../reviews/reviews.css';
import '../assessments.css';
import { addDays, today } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { AnsweredQuestion, CompletedAssessment } from '../../data/assessments';
import { dayIn } from '../../reviews/model/local-time';
import { asksForScore } from '../../reviews/model/scoring';
import { acknowledgmentDeadline } from '../due';
import { SummaryCard } from '../questions/summary-card';
import type { Key } from '../texts/en';
import { AssessmentController } from './assessment-controller';
import { AcknowledgementsCard, GoalsCard, SupervisorComments } from './former-cards';

const drawer = 'vandrel.app.humanresources.performanceReview.assessmentDrawer';

export const AssessmentDrawer = observer(function AssessmentDrawer() {
  const controller = useController(() => new AssessmentController());
  const { edit, record } = controller;
  const { value } = record;
  const { title, assessmentType } = edit.context ?? {};
  const mayAcknowledge = value && controller.mayAcknowledge(value);
  const actions = value && (
    <>
      {controller.mayReopen(value) && (
        <QelButton
          kind="tertiary"
          text="assessments.reopen"
          disabled={edit.isSending}
          onClick={() => void controller.reopen()}
        />
      )}
      {controller.mayPrint && (
        <QelButton
          kind="tertiary"
          icon="print-printer"
          text="assessments.printOnly"
          onClick={controller.print}
        />
      )}
    </>
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title={title}
      subtitle={
        assessmentType && (`${drawer}.title.assessmentType.${assessmentType}` satisfies Key)
      }
      save={mayAcknowledge ? 'assessments.acknowledge' : null}
      errorId={mayAcknowledge ? 'submit-acknowledgment-error' : 'reopen-assessment-error'}
      actions={actions}
    >
      {() => (
        <QelLoad load={record} header="assessments.failed">
          {(assessment) => <CompletedCards controller={controller} assessment={assessment} />}
        </QelLoad>
      )}
    </EditDrawerFrame>
  );
});

function CompletedCards({
  controller,
  assessment,
}: {
  controller: AssessmentController;
  assessment: CompletedAssessment;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const {
    reviewee,
    reviewer,
    sections,
    scoringMethod,
    completedDate,
    finalComment,
    acknowledgmentDate,
  } = assessment;
  const { averageScore, overallScore, maximumScore, supervisorComments, goals, acknowledgements } =
    assessment;
  const { edit } = controller;
  const isHroReview = edit.context?.isHroReview;
  const possibleScores = scoringMethod?.scoringValues.map(({ value }) => value) ?? [];
  const highest = Math.max(0, ...possibleScores);
  const isScored = averageScore !== undefined || asksForScore({ sections });
  const commentDayText = () => {
    const day = dayIn(acknowledgmentDate ?? (isHroReview ? completedDate : undefined));
    if (!day) return undefined;
    if (day === today()) return text('assessments.today');
    return day === addDays(today(), -1) ? text('assessments.yesterday') : dates.day(day);
  };
  const mustAcknowledge = controller.mayAcknowledge(assessment);
  const { day, due } = acknowledgmentDeadline(assessment);
  return (
    <div className="assessments-read">
      {mustAcknowledge && (
        <QelAlert
          status="INFORMATION"
          header="assessments.acknowledge.title"
          text={
            due === 'overdue' ? 'assessments.acknowledge.overdue' : 'assessments.acknowledge.text'
          }
          args={[dates.day(day)]}
        />
      )}
      <Facts>
        <Fact label="assessments.about">
          {standardFormatName(reviewee.firstName, reviewee.lastName)}
        </Fact>
        <Fact label="assessments.by">
          {reviewer && standardFormatName(reviewer.firstName, reviewer.lastName)}
        </Fact>
        <Fact label="assessments.completedOn">{dates.day(dayIn(completedDate))}</Fact>
        <Fact label="assessments.acknowledgedOn">{dates.day(dayIn(acknowledgmentDate))}</Fact>
      </Facts>
      {isScored && (
        <SummaryCard
          isInDrawer
          sections={sections}
          highest={highest}
          averageScore={averageScore}
          overallScore={overallScore}
          maximumScore={maximumScore}
        />
      )}
      {sections.map((section, index) => (
        <QelCard key={index} header={section.name || undefined} description={section.description}>
          <ol className="assessments-questions">
            {section.questions.map((question, place) => (
              <AnsweredRow key={place} question={question} />
            ))}
          </ol>
        </QelCard>
      ))}
      {isHroReview && (
        <>
          <SupervisorComments comment={supervisorComments} />
          <GoalsCard goals={goals ?? []} />
          <AcknowledgementsCard acknowledgements={acknowledgements ?? []} />
        </>
      )}
      {finalComment && (
        <QelCard header="assessments.finalComment" description={commentDayText()}>
          <p className="assessments-words">{finalComment}</p>
        </QelCard>
      )}
      {mustAcknowledge && (
        <QelField {...edit.field('finalComment')} rows={4} label="assessments.comment" />
      )}
    </div>
  );
}

function AnsweredRow({ question }: { question: AnsweredQuestion }) {
  const text = useText<Key>();
  const { score, writtenResponse, isWrittenResponseRequired } = question;
  const scoreText = score?.title ? `${score.value}, ${score.title}` : score?.value;
  return (
    <li>
      <p>{question.text}</p>
      {score && <strong>{score.description ?? scoreText}</strong>}
      {writtenResponse ? (
        <p className="assessments-words">{writtenResponse}</p>
      ) : (
        isWrittenResponseRequired && (
          <p className="reviews-note">{text('assessments.nothingWritten')}</p>
        )
      )}
    </li>
  );
}
