import './retirement-tile.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { retirementApps } from '../shared/codes';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.LANDING_TILE;

/** The tile that opens the retirement plans of a company. */
export function RetirementAdminTile() {
  const text = useText<Key>();
  const isReady = useTile({ load: () => true });
  if (!isReady) return null;
  const open = (
    <QelButton
      kind="tertiary"
      autoId={id.NEW_RETIREMENT_BUTTON}
      text="retirement.tile.open"
      onClick={() => openAppWithTrail('retirement.tile.dashboard', { app: retirementApps.landing })}
    />
  );
  return (
    <div className="retirement-tile" data-testid={id.TILE_CONTAINER}>
      <QelCard header="retirement.tile" actions={open}>
        <div className="retirement-tile-content">
          <QuonNotificationBanner data-variant="new" data-testid={id.BANNER}>
            <h3 slot="caption" className="quon-heading-04">
              {text('retirement.tile.caption')}
            </h3>
            <span slot="description">{text('retirement.tile.text')}</span>
          </QuonNotificationBanner>
          <div className="retirement-tile-picture" data-testid={id.PIGGY_COINS_SVG}>
            <QelIcon name="quon-i-money-piggybank-01" />
            <QelIcon name="quon-i-money-coins-01" />
          </div>
        </div>
      </QelCard>
    </div>
  );
}
