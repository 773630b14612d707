import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { SharedIndividual } from '../data/records';
import type { Key } from '../texts/en';
import { nameOfReader } from './reached-people';
import type { ReminderController } from './reminder-controller';

interface RemindButtonProps {
  reminding: ReminderController;
  person: SharedIndividual;
  /** Which of the two signers of a document this person is. */
  signerOrder?: 1 | 2;
}

export const RemindButton = observer(function RemindButton({
  reminding,
  person,
  signerOrder,
}: RemindButtonProps) {
  const text = useText<Key>();
  const whom = [person.weid, signerOrder] as const;
  return (
    <QelButton
      size="small"
      disabled={reminding.isReminded(...whom)}
      loading={reminding.isOnItsWay(...whom)}
      onClick={() => void reminding.remind(...whom)}
    >
      {text('documents.activity.remind')} <span className="sr-only">{nameOfReader(person)}</span>
    </QelButton>
  );
});
