import './tiles.css';
import { useController } from '@vandrel/framework/controller';
import { followLink } from '@vandrel/framework/follow-link';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { htmlregistry } from '@vandrel/framework/page';
import type { Place } from '@vandrel/framework/place';
import { useCustomDashboard } from '@vandrel/framework/tile';
import { allyDeskSiteId } from '../records/tiles';
import type { Key } from './texts/en';

/**
 * The tile for the AllyDesk program, in which accountants manage their clients. Accountants without
 * clients see a different text.
 */
export function AllyDeskTile() {
  const text = useText<Key>();
  const site = htmlregistry.paths[allyDeskSiteId];
  const dashboard = useCustomDashboard();
  // `useTile` needs a company, and the accountant may have none yet.
  useController(() => ({
    connect: ({ id }: Place) =>
      dashboard?.attachTileController(
        {},
        { id, canDisplay: () => site !== undefined, load: () => undefined },
      ),
  }));
  if (!site) return null;
  const hasClients = inject(GlobalStateService).getAvailable('clients').length > 0;
  const autoId = hasClients ? 'vandrel.app.allyDeskAdminTile' : 'vandrel.app.allyDeskEmployeeTile';
  const open = (
    <QelButton
      kind="tertiary"
      icon="link-out"
      text="allyDeskLinkButtonText"
      autoId="vandrel.app.allyDeskTile.link.button"
      onClick={() => followLink(site)}
    />
  );
  return (
    <QelCard
      header={<span data-vndlautoid={`${autoId}.logo`}>{text('allyDeskTitle')}</span>}
      actions={open}
      autoId={autoId}
    >
      <div className="dashboard-tile-text">
        <QelIcon name="quon-i-people-people-01" autoId={`${autoId}.illustration`} />
        {hasClients ? <ForClients /> : <ForNewcomers />}
      </div>
    </QelCard>
  );
}

function ForClients() {
  const text = useText<Key>();
  return (
    <>
      <strong data-vndlautoid="vandrel.app.allyDeskAdminTile.description">
        {text('allyDeskTileDescription')}
      </strong>
      <ul>
        <li>{text('allyDeskTileManageClients')}</li>
        <li>{text('allyDeskTileRequestAccessShort')}</li>
        <li>{text('allyDeskTileGetDetails')}</li>
      </ul>
    </>
  );
}

function ForNewcomers() {
  const text = useText<Key>();
  return (
    <>
      <strong data-vndlautoid="vandrel.app.allyDeskEmployeeTile.welcome">
        {text('allyDeskTileWelcome')}
      </strong>
      <strong>{text('allyDeskTileLookingForClients')}</strong>
      <p>{text('allyDeskTileRequestAccessLong')}</p>
    </>
  );
}
