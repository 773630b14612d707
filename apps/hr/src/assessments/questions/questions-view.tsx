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
        {(sheet) =>
          sheet ? (
            <Shown sheet={sheet} />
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

const Shown = observer(function Shown({ sheet }: { sheet: Questionnaire }) {
  const text = useText<Key>();
  const stage = useStage();
  const fillIn = useController(() => new QuestionnaireController(sheet, stage));
  const { edit, scores } = fillIn;
  const { assigned, questions } = sheet;
  const { firstName, lastName } = assigned.reviewee;
  const name = standardFormatName(firstName, lastName);
  const isSelf = assigned.reviewType === 'self';
  return (
    <>
      <HrHeader
        titleKey={isSelf || !name ? assigned.reviewTitle : name}
        information={
          <span className="reviews-facts">
            {!isSelf && name && assigned.reviewTitle && `${assigned.reviewTitle} · `}
            <DueNote deadline={deadlineOf(assigned)} />
          </span>
        }
        actions={
          <>
            {!isSelf && <NotesButton assigned={assigned} />}
            {fillIn.mayPrint && (
              <QelButton
                kind="tertiary"
                icon="print-printer"
                text="assessments.print"
                onClick={() => void fillIn.print()}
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
              questions.sections.map((section, place) => (
                <QelCard
                  key={place}
                  header={
                    section.name ||
                    (questions.sections.length > 1
                      ? text('assessments.section', place + 1)
                      : undefined)
                  }
                  description={section.description}
                >
                  <ol className="assessments-questions">
                    {section.questions.map((question, index) => (
                      <QuestionFields
                        key={index}
                        question={question}
                        sectionIndex={place}
                        questionIndex={index}
                        scores={scores}
                        score={answers[answerFieldName('score', place, index)]!}
                        written={answers[answerFieldName('text', place, index)]!}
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
              onClick={() => void fillIn.submit()}
            />
          </div>
        </div>
        <div className="assessments-aside">
          {fillIn.highest > 0 && <RunningSummary fillIn={fillIn} />}
          {assigned.reviewType === 'manager' && (
            <VisibilityCard from={questions.effectiveVisibilityDate} />
          )}
        </div>
      </div>
    </>
  );
});

const RunningSummary = observer(({ fillIn }: { fillIn: QuestionnaireController }) => (
  <SummaryCard sections={fillIn.sections} highest={fillIn.highest} />
));
