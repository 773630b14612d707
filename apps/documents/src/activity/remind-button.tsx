import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { SharedIndividual } from '../data/records';
import type { Key } from '../texts/en';
import { nameOfReader } from './reached';
import type { Reminding } from './reminding';

interface RemindButtonProps {
  reminding: Reminding;
  person: SharedIndividual;
  /** Of two signers, which one they are. */
  order?: 1 | 2;
}

export const RemindButton = observer(function RemindButton({ reminding, person, order }: RemindButtonProps) {
  const text = useText<Key>();
  const whom = [person.weid, order] as const;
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
