import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { adjustmentRights, asSeenBy, readAdjustments } from '../pay-adjustments/adjustment-list';
import type { RecordsContext } from '../person-records/person-records';
import { isJudged, isWaiting } from './card-actions';
import type { CardStage } from './stage-controller';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.card';

const waitingOn = ({ details, access, kind, records }: CardStage) => {
  const rights = adjustmentRights(access, kind.adjustments);
  const count = new Load(async (context: RecordsContext) => {
    const { rows, isShut } = asSeenBy(rights, await readAdjustments(context, context.period));
    return isShut ? 0 : rows.filter((row) => !row.IsAcknowledged && !row.IsLockedOrClosed).length;
  });
  const isSettled = () => isJudged(details.card.value) && !isWaiting(details.card.value);
  const look = () => isSettled() && rights.edit && void count.run(records);
  return { count, isSettled, connect: () => [reaction(() => details.card.value, look, { fireImmediately: true }), count.end] };
};

/** Here hours are approved without what is paid beside them, unlike in the list: whoever takes the card for settled learns it. */
export const WaitingAdjustments = observer(function WaitingAdjustments({ stage }: { stage: CardStage }) {
  const text = useText<Key>();
  const { count, isSettled } = useController(() => waitingOn(stage));
  if (!count.value || !isSettled()) return null;
  return (
    <QelAlert status="WARNING" text={text(`${own}.adjustmentsWait`, count.value)}>
      <QelButton
        kind="tertiary"
        text={`${own}.adjustmentsWait.show` satisfies Key}
        onClick={() => void stage.details.turnView('adjustments')}
      />
    </QelAlert>
  );
});
