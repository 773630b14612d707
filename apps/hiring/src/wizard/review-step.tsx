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

const card = (name: string) =>
  `vandrel.app.candidatemanagement.components.jobPosting.newJobView.${name}`;

export const ReviewStep = observer(function ReviewStep() {
  const text = useText<Key>();
  const draft = usePostingEditor();
  const { edit, stage, choices, template, stages, isDraft, canPublish } = draft;
  const form = edit!.value;
  const { managers, questionnaireId, locationId } = form;
  const isPublishing = isDraft && canPublish;
  return (
    <>
      <QelMessages id={edit!.formId} />
      <div
        className="posting-summary"
        data-vndlautoid="vandrel.app.candidatemanagement.views.pjNewJobView.summaryView"
      >
        <Part step="details" name="posting.details" autoId={card('pjSummaryDetailsCard')}>
          <DetailsFacts
            details={draftOf(form).details}
            location={stage.locations.find(({ id }) => id === locationId)?.name}
          />
        </Part>
        <Part step="workflow" name="posting.process" autoId={card('pjJobManagersCard')}>
          <ProcessFacts
            autoId={card('pjJobManagersCard')}
            template={template?.name}
            stages={stages}
            managers={managers}
            questionnaire={choices!.questionnaires.find(({ id }) => id === questionnaireId)?.title}
            questions={questionnaireId && <Questions key={questionnaireId} id={questionnaireId} />}
          />
        </Part>
        <Part step="boards" name="posting.boards" autoId={card('pjSummaryBoardsCard')}>
          <BoardFacts {...form} autoId={card('pjSummaryBoardsCard')} />
        </Part>
        {isDraft && !canPublish && <p className="posting-note">{text('posting.publish.full')}</p>}
      </div>
      <StepFoot
        work={draft.finish}
        onDone={draft.leave}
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
  const draft = usePostingEditor();
  return (
    <QelCard
      autoId={autoId}
      header={<span data-vndlautoid={`${autoId}.header`}>{text(name)}</span>}
      headerActions={
        <QelButton
          kind="tertiary"
          size="small"
          text="posting.change"
          disabled={draft.steps.isBusy}
          autoId={`${autoId}.edit.button`}
          onClick={() => void draft.goToStep(step)}
        >
          <span className="sr-only">{text(name)}</span>
        </QelButton>
      }
    >
      <div data-vndlautoid={`${autoId}.content`}>{children}</div>
    </QelCard>
  );
});
