import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { DetailsFacts, ProcessFacts } from '../posting/facts';
import { Questions } from '../preferences/questionnaires/questions';
import { BoardFacts } from './board-facts';
import { usePostingEditor } from './posting-editor';
import { draftOf } from './posting-form';
import { SaveForLaterButton } from './step-form';
import type { StepId } from './steps';
import type { Key } from './texts/en';

const cardId = (name: string) =>
  `vandrel.app.candidatemanagement.components.jobPosting.newJobView.${name}`;

export const ReviewStep = observer(function ReviewStep() {
  const text = useText<Key>();
  const editor = usePostingEditor();
  const { edit, stage, choices, template, stages, isDraft, canPublish } = editor;
  const form = edit!.value;
  const { managers, questionnaireId, locationId } = form;
  const isPublishing = isDraft && canPublish;
  const location = stage.locations.find(({ id }) => id === locationId);
  const questionnaire = choices!.questionnaires.find(({ id }) => id === questionnaireId);
  return (
    <>
      <QelMessages id={edit!.formId} />
      <div
        className="posting-summary"
        data-vndlautoid="vandrel.app.candidatemanagement.views.pjNewJobView.summaryView"
      >
        <Part step="details" name="posting.details" autoId={cardId('pjSummaryDetailsCard')}>
          <DetailsFacts details={draftOf(form).details} location={location?.name} />
        </Part>
        <Part step="workflow" name="posting.process" autoId={cardId('pjJobManagersCard')}>
          <ProcessFacts
            autoId={cardId('pjJobManagersCard')}
            template={template?.name}
            stages={stages}
            managers={managers}
            questionnaire={questionnaire?.title}
            questions={questionnaireId && <Questions key={questionnaireId} id={questionnaireId} />}
          />
        </Part>
        <Part step="boards" name="posting.boards" autoId={cardId('pjSummaryBoardsCard')}>
          <BoardFacts
            state={form.state}
            boards={form.boards}
            autoId={cardId('pjSummaryBoardsCard')}
          />
        </Part>
        {isDraft && !canPublish && <p className="posting-note">{text('posting.publish.full')}</p>}
      </div>
      <StepFoot
        work={editor.finish}
        onDone={editor.leave}
        text={isPublishing ? 'posting.publish' : 'posting.done'}
      >
        {isPublishing && <SaveForLaterButton />}
      </StepFoot>
    </>
  );
});

interface PartProps {
  step: StepId;
  name: Key;
  autoId: string;
  children: ReactNode;
}

/** Shows the values of one step, with a link back to it. */
const Part = observer(function Part({ step, name, autoId, children }: PartProps) {
  const text = useText<Key>();
  const editor = usePostingEditor();
  return (
    <QelCard
      autoId={autoId}
      header={<span data-vndlautoid={`${autoId}.header`}>{text(name)}</span>}
      headerActions={
        <QelButton
          kind="tertiary"
          size="small"
          text="posting.change"
          disabled={editor.steps.isBusy}
          autoId={`${autoId}.edit.button`}
          onClick={() => void editor.goToStep(step)}
        >
          <span className="sr-only">{text(name)}</span>
        </QelButton>
      }
    >
      <div data-vndlautoid={`${autoId}.content`}>{children}</div>
    </QelCard>
  );
});
