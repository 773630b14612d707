import './portal.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { isMissing } from '@vandrel/framework/errors';
import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { type PlaceInCompany, useCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { HIRING_PREFERENCES_CHANGED, preferencesService } from '../client';
import { portalAnalytics, portalTileAnalytics } from './portal-analytics';
import { isSetUp } from './portal-form';
import type { Key } from './texts/en';

function jobPortal() {
  let isReported = false;
  const load = new Load(
    async (caid: string) => {
      const portal = await preferencesService.portal({ caid });
      if (!isReported) portalTileAnalytics.show(isSetUp(portal));
      isReported = true;
      return portal;
    },
    { follows: HIRING_PREFERENCES_CHANGED },
  );
  return { load, connect: ({ company }: PlaceInCompany) => load.start(company.caid) };
}

/** Links to the company's job portal, and to the drawer that changes it. */
export const JobPortalCard = observer(function JobPortalCard() {
  const text = useText<Key>();
  const { load } = useController(jobPortal);
  const company = useCompany();
  const { value } = load;
  // Some companies don't have a job portal.
  if (isMissing(load.error)) return null;
  const customize = () => {
    portalAnalytics.openFromTile();
    openDrawer('vandrel.app.candidatemanagement.drawers.jobPortal', { caid: company.caid });
  };
  const open = () => {
    portalTileAnalytics.openPortal();
    followLink(value!.url!);
  };
  return (
    <QelCard
      header="portal"
      actions={
        value && (
          <>
            <QelButton
              text={isSetUp(value) ? 'portal.customizeShort' : 'portal.setUp'}
              onClick={customize}
            />
            {value.url && <QelButton icon="link-out" text="portal.open" onClick={open} />}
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
