import '../../reviews/reviews.css';
import '../assessments.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { HrHeader } from '../../stage/header';
import { useStage } from '../../stage/hr-stage';
import { deadlineOf } from '../due';
import { DueNote } from '../due-note';
import type { Key } from '../texts/en';
import { NotesButton } from './notes-button';
import { QuestionFields } from './question-fields';
import {
  answerFieldName,
  loadQuestionnaire,
  type Questionnaire,
  QuestionnaireController,
} from './questionnaire-controller';
import { SummaryCard } from './summary-card';
import { VisibilityCard } from './visibility-card';

/** The page on which a reviewer fills in an assessment. */
export const AssessmentView: ComponentType = observer(function AssessmentView() {
  const stage = useStage();
  const { load } = useController(() =>
    loadOnce(({ caid }: ClientSelectionItem) =>
      loadQuestionnaire(caid, stage.steps.place.subjectId),
    ),
  );
  return (
    <>
      {!load.value && <HrHeader titleKey="assessments.fillIn" />}
      <QelLoad
        load={load}
        header="assessments.failed"
        skeleton={<QelSkeleton className="zrt-container" rows={8} />}
      >
        {(questionnaire) =>
          questionnaire ? (
            <QuestionnaireForm questionnaire={questionnaire} />
          ) : (
            <QelEmptyStateMessage
              icon="quon-i-document-doclistpen-01"
              title="assessments.over"
              description="assessments.over.text"
            />
          )
        }
      </QelLoad>
    </>
  );
});

const QuestionnaireForm = observer(function QuestionnaireForm({
  questionnaire,
}: {
  questionnaire: Questionnaire;
}) {
  const text = useText<Key>();
  const stage = useStage();
  const controller = useController(() => new QuestionnaireController(questionnaire, stage));
  const { edit, scores } = controller;
  const { assessment, questions } = questionnaire;
  const { firstName, lastName } = assessment.reviewee;
  const name = standardFormatName(firstName, lastName);
  const isSelf = assessment.reviewType === 'self';
  /** The title of a section without a name. A single section needs none. */
  const numberedTitle = (sectionIndex: number) =>
    questions.sections.length > 1 ? text('assessments.section', sectionIndex + 1) : undefined;
  return (
    <>
      <HrHeader
        titleKey={isSelf || !name ? assessment.reviewTitle : name}
        information={
          <span className="reviews-facts">
            {!isSelf && name && assessment.reviewTitle && `${assessment.reviewTitle} · `}
            <DueNote deadline={deadlineOf(assessment)} />
          </span>
        }
        actions={
          <>
            {!isSelf && <NotesButton assigned={assessment} />}
            {controller.mayPrint && (
              <QelButton
                kind="tertiary"
                icon="print-printer"
                text="assessments.print"
                onClick={() => void controller.print()}
              />
            )}
          </>
        }
      />
      <div className="assessments-sheet">
        <div>
          <EditFields
            edit={edit}
            save={null}
            errorId="save-assessment-inline-error"
            className="assessments-form"
          >
            {(answers) =>
              questions.sections.map((section, sectionIndex) => (
                <QelCard
                  key={sectionIndex}
                  header={section.name || numberedTitle(sectionIndex)}
                  description={section.description}
                >
                  <ol className="assessments-questions">
                    {section.questions.map((question, index) => (
                      <QuestionFields
                        key={index}
                        question={question}
                        sectionIndex={sectionIndex}
                        questionIndex={index}
                        scores={scores}
                        score={answers[answerFieldName('score', sectionIndex, index)]!}
                        written={answers[answerFieldName('text', sectionIndex, index)]!}
                        field={edit.field}
                      />
                    ))}
                  </ol>
                </QelCard>
              ))
            }
          </EditFields>
          <div className="assessments-foot">
            <QelButton
              text="qel.core.label.save"
              loading={edit.isSending}
              onClick={() => void edit.save()}
            />
            <QelButton
              kind="primary"
              text="assessments.submit"
              disabled={edit.isSending}
              onClick={() => void controller.submit()}
            />
          </div>
        </div>
        <div className="assessments-aside">
          {controller.highest > 0 && <RunningSummary controller={controller} />}
          {assessment.reviewType === 'manager' && (
            <VisibilityCard from={questions.effectiveVisibilityDate} />
          )}
        </div>
      </div>
    </>
  );
});

const RunningSummary = observer(({ controller }: { controller: QuestionnaireController }) => (
  <SummaryCard sections={controller.sections} highest={controller.highest} />
));
