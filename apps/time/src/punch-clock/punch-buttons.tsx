import { QelButton } from '@vandrel/framework/kit/button';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import type { StatusType } from '@vandrel/time/codes';
import { observer } from 'mobx-react-lite';
import type { PunchClockController } from './punch-clock-controller';
import { clockStatusOf, kindOf, type OwnPunch } from './punches';
import type { Key } from './texts/en';

export const PunchButtons = observer(function PunchButtons({
  clock,
  status,
}: {
  clock: PunchClockController;
  status: StatusType | undefined;
}) {
  const text = useText<Key>();
  const { expectedPunch, punching, isStatusKnown } = clock;
  const { punches, otherPunches } = clockStatusOf(status);
  const isLikely = (type: OwnPunch) => punches.length === 1 || type === expectedPunch;
  return (
    <div className="punch-clock-buttons">
      {punches.map((type, index) => (
        // The key is the position, so that the focus stays in the same place after a punch.
        <QelButton
          key={index}
          kind={isLikely(type) ? 'primary' : 'secondary'}
          text={kindOf(type).text}
          autoId={kindOf(type).autoId}
          loading={punching === type}
          waiting={punching ? punching !== type : !isStatusKnown}
          onClick={() => void clock.punch(type)}
        />
      ))}
      {otherPunches.length > 0 && (
        <QelRowMenu
          className="punch-clock-more"
          label={text('app.time.punch.more')}
          options={() =>
            otherPunches.map((type) => ({
              text: kindOf(type).text,
              autoId: kindOf(type).autoId,
              disabled: punching !== undefined || !isStatusKnown,
              onClick: () => void clock.punch(type),
            }))
          }
        />
      )}
    </div>
  );
});
