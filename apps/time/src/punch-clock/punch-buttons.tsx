import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { StatusType } from '@vandrel/time/codes';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { observer } from 'mobx-react-lite';
import type { PunchClockController } from './punch-clock-controller';
import { kindOf, type OwnPunch, standingOf } from './punches';
import type { Key } from './texts/en';

/** What somebody can do from where they stand. */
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
        // By its place: the focus stays where it is, whatever comes next.
        <QelButton
          key={place}
          kind={isLikely(type) ? 'primary' : 'secondary'}
          text={text(kindOf(type).text)}
          autoId={kindOf(type).autoId}
          loading={punching === type}
          waiting={punching ? punching !== type : !isKnown}
          onClick={() => void clock.punch(type)}
        />
      ))}
      {more.length > 0 && (
        <ZrtPopup activation="menu" alignment="end">
          <ZrtButton
            slot="trigger"
            data-variant="secondary"
            aria-label={text('app.time.punch.more')}
            disabled={punching !== undefined || !isKnown}
          >
            <QelIcon name="dots-three" />
          </ZrtButton>
          <ZrtMenu>
            {more.map((type) => (
              <ZrtMenuitem key={type} data-close data-vndlautoid={kindOf(type).autoId} onClick={() => void clock.punch(type)}>
                {text(kindOf(type).text)}
              </ZrtMenuitem>
            ))}
          </ZrtMenu>
        </ZrtPopup>
      )}
    </div>
  );
});
