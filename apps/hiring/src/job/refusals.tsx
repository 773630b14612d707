import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { useJob } from './job';

/** Which boards don’t take the job, and another try. */
export const Refusals = observer(function Refusals() {
  const text = useText<Key>();
  const { boards, actions, stage } = useJob();
  const { isFull } = stage.rights;
  if (boards.isAnyMissing)
    return (
      <QelAlert className="hiring-refusal" status="WARNING" header="hiring.boards.missing" text="hiring.boards.missingText">
        {isFull && <QelButton text="hiring.boards.again" loading={actions.isOn} onClick={() => void boards.publishAgain()} />}
      </QelAlert>
    );
  return boards.refused.map(([id, { label, reason }]) => (
    <QelAlert key={id} className="hiring-refusal" status="WARNING" header={text('hiring.board.refused', label)} text={reason}>
      {isFull && <QelButton text="hiring.board.again" loading={actions.isOn} onClick={() => void boards.post(id)} />}
    </QelAlert>
  ));
});
