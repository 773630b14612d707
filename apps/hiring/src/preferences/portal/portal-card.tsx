import './portal.css';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { isMissing } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { type PlaceInCompany, useCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { HIRING_PREFERENCES, preferencesService } from '../client';
import { portalEvents, portalTileEvents } from './portal-events';
import { isSetUp } from './portal-form';
import type { Key } from './texts/en';

function jobPortal() {
  let isTold = false;
  const load = new Load(
    async (caid: string) => {
      const portal = await preferencesService.portal({ caid });
      if (!isTold) portalTileEvents.show(isSetUp(portal));
      isTold = true;
      return portal;
    },
    { follows: HIRING_PREFERENCES },
  );
  const opening = new Action((url: string) => {
    portalTileEvents.openPortal();
    return openOutside(url);
  });
  const connect = ({ company }: PlaceInCompany) => {
    void load.run(company.caid);
    return load.end;
  };
  return { load, opening, connect };
}

/** The page on which a company shows its jobs, and the way to shape it. */
export const JobPortalCard = observer(function JobPortalCard() {
  const text = useText<Key>();
  const { load, opening } = useController(jobPortal);
  const company = useCompany();
  const { value } = load;
  // Not every company has one.
  if (isMissing(load.error)) return null;
  const customize = () => {
    portalEvents.openFromTile();
    openDrawer('vandrel.app.candidatemanagement.drawers.jobPortal', { caid: company.caid });
  };
  return (
    <QelCard
      header={text('portal')}
      actions={
        value && (
          <>
            <QelButton text={isSetUp(value) ? 'portal.customizeShort' : 'portal.setUp'} onClick={customize} />
            {value.url && <QelButton icon="link-out" text="portal.open" onClick={() => void opening.run(value.url!)} />}
          </>
        )
      }
    >
      <QelLoad load={load}>
        {(portal) => (
          <div className="job-portal-tile">
            {portal.logo && <img src={portal.logo} alt={portal.companyName} />}
            <p>{text(isSetUp(portal) ? 'portal.readyText' : 'portal.setUpText')}</p>
          </div>
        )}
      </QelLoad>
    </QelCard>
  );
});
