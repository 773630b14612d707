import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useText } from '@vandrel/framework/locale';
import { union } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { jobBoards, jobStates } from '../codes';
import { BoardFacts } from './board-facts';
import { askForLinkedIn } from './linked-in-dialog';
import { usePostingEditor } from './posting-editor';
import type { PostingForm } from './posting-form';
import { StepForm } from './step-form';
import type { Key } from './texts/en';
import { wizardAnalytics } from './wizard-analytics';

/** The step with the job's state and its boards. */
export const BoardsStep = observer(function BoardsStep() {
  const { canPublish } = usePostingEditor();
  return (
    <StepForm>
      {(form) =>
        canPublish ? (
          <>
            <State state={form.state} />
            <Boards boards={form.boards} />
          </>
        ) : (
          <QelCard header="posting.boards" description="posting.boards.full">
            <BoardFacts
              state={form.state}
              boards={form.boards}
              autoId="vandrel.app.candidatemanagement.views.pjNewJobView.boardsView"
            />
          </QelCard>
        )
      }
    </StepForm>
  );
});

const State = observer(function State({ state }: Pick<PostingForm, 'state'>) {
  const { edit, isDraft } = usePostingEditor();
  const choose = (chosen: string) => {
    edit!.change({ state: chosen });
    wizardAnalytics.chooseState(!isDraft, chosen);
  };
  return (
    <QelCard header="posting.state">
      <QelVisualPickerGroup
        name="state"
        label="posting.state"
        columns={2}
        required
        value={state}
        options={Object.values(jobStates).map((value) => ({
          value,
          header: `posting.state.${value}`,
          description: `posting.state.${value}.text`,
        }))}
        onChange={choose}
      />
    </QelCard>
  );
});

const Boards = observer(function Boards({ boards }: Pick<PostingForm, 'boards'>) {
  const { edit, isDraft } = usePostingEditor();
  const choose = (id: string, label: string, isOn: boolean) => {
    const chosenIds = isOn ? [...boards, id] : boards.filter((board) => board !== id);
    // Keeps the order of the boards on the page, so that a board that is chosen again is no change.
    const allIds = union(Object.keys(jobBoards), boards);
    edit!.change({ boards: allIds.filter((board) => chosenIds.includes(board)) });
    wizardAnalytics.chooseBoard(!isDraft, id, label, isOn);
  };
  return (
    <QelCard header="posting.boards.where" description="posting.boards.text">
      <ul className="posting-boards">
        {Object.entries(jobBoards).map(([id, { label }]) => (
          <li key={id}>
            <QelCheck
              name={id}
              label={label}
              value={boards.includes(id)}
              onChange={(isOn) => choose(id, label, isOn)}
            />
            {boards.includes(id) && <Account board={id} />}
          </li>
        ))}
      </ul>
    </QelCard>
  );
});

/** Shows what a board still needs to know about the company. */
const Account = observer(function Account({ board }: { board: string }) {
  const text = useText<Key>();
  const editor = usePostingEditor();
  const { indeed, linkedIn } = editor.accounts;
  if (board === 'INDEED' && indeed?.isConfirmed === false)
    return <p className="posting-note">{text('posting.boards.INDEED.unknown')}</p>;
  const lacksLinkedIn = board === 'LINKEDIN' && linkedIn?.isComplete === false;
  if (!lacksLinkedIn) return null;
  const start = { linkedInAccountId: linkedIn.id, linkedInAccountEmail: linkedIn.email };
  return (
    <p className="posting-note">
      {text('posting.linkedIn.unknown')}
      <QelButton
        kind="tertiary"
        size="small"
        text="posting.linkedIn.enter"
        onClick={() => askForLinkedIn({ start, save: editor.saveLinkedIn })}
      />
    </p>
  );
});
