import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { SharedIndividual, SignerOrder } from '../data/records';
import type { Key } from '../texts/en';
import { nameOfReader } from './reached-people';
import type { ReminderController } from './reminder-controller';

interface RemindButtonProps {
  reminder: ReminderController;
  person: SharedIndividual;
  /** Which of the two signers of a document this person is. */
  signerOrder?: SignerOrder;
}

export const RemindButton = observer(function RemindButton({
  reminder,
  person,
  signerOrder,
}: RemindButtonProps) {
  const text = useText<Key>();
  const recipient = { weid: person.weid, signerOrder };
  return (
    <QelButton
      size="small"
      disabled={reminder.isReminded(recipient)}
      loading={reminder.isOnItsWay(recipient)}
      onClick={() => void reminder.remind(recipient)}
    >
      {text('documents.activity.remind')} <span className="sr-only">{nameOfReader(person)}</span>
    </QelButton>
  );
});
