import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { useJob } from './job-controller';

/** Lists the boards that have refused the job, each with a button to retry. */
export const BoardRefusals = observer(function BoardRefusals() {
  const text = useText<Key>();
  const { boards, actions, stage } = useJob();
  const { canManage } = stage.rights;
  if (boards.isAnyMissing)
    return (
      <QelAlert
        className="hiring-refusal"
        status="WARNING"
        header="hiring.boards.missing"
        text="hiring.boards.missingText"
      >
        {canManage && (
          <QelButton
            text="hiring.boards.again"
            loading={actions.isRunning}
            onClick={() => void boards.publishAgain()}
          />
        )}
      </QelAlert>
    );
  return boards.refusedBoards.map(([id, { label, reason }]) => (
    <QelAlert
      key={id}
      className="hiring-refusal"
      status="WARNING"
      header={text('hiring.board.refused', label)}
      text={reason}
    >
      {canManage && (
        <QelButton
          text="hiring.board.again"
          loading={actions.isRunning}
          onClick={() => void boards.post(id)}
        />
      )}
    </QelAlert>
  ));
});
