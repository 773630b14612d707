import { useTile } from '@vandrel/framework/tile';
import { DemographicsCard, reportedDemographics } from './demographics-card';

export function DemographicsTile() {
  const found = useTile({ load: (company) => reportedDemographics(company, true) });
  return found && <DemographicsCard found={found} isMainDashboard />;
}
