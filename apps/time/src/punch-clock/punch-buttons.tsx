import { QelButton } from '@vandrel/framework/kit/button';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import type { StatusType } from '@vandrel/time/codes';
import { observer } from 'mobx-react-lite';
import type { PunchClockController } from './punch-clock-controller';
import { kindOf, type OwnPunch, standingOf } from './punches';
import type { Key } from './texts/en';

export const PunchButtons = observer(function PunchButtons({
  clock,
  status,
}: {
  clock: PunchClockController;
  status: StatusType | undefined;
}) {
  const text = useText<Key>();
  const { next, punching, isKnown } = clock;
  const { punches, more } = standingOf(status);
  const isLikely = (type: OwnPunch) => punches.length === 1 || type === next;
  return (
    <div className="punch-clock-buttons">
      {punches.map((type, place) => (
        // The key is the position, so that the focus stays in the same place after a punch.
        <QelButton
          key={place}
          kind={isLikely(type) ? 'primary' : 'secondary'}
          text={kindOf(type).text}
          autoId={kindOf(type).autoId}
          loading={punching === type}
          waiting={punching ? punching !== type : !isKnown}
          onClick={() => void clock.punch(type)}
        />
      ))}
      {more.length > 0 && (
        <QelRowMenu
          className="punch-clock-more"
          label={text('app.time.punch.more')}
          options={() =>
            more.map((type) => ({
              text: kindOf(type).text,
              autoId: kindOf(type).autoId,
              disabled: punching !== undefined || !isKnown,
              onClick: () => void clock.punch(type),
            }))
          }
        />
      )}
    </div>
  );
});
