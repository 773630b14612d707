import { useTile } from '@vandrel/framework/tile';
import { DemographicsCard, loadAndTrackDemographics } from './demographics-card';

export function DemographicsTile() {
  const found = useTile({
    load: (company) => loadAndTrackDemographics(company, { isMainDashboard: true }),
  });
  return found && <DemographicsCard found={found} isMainDashboard />;
}
