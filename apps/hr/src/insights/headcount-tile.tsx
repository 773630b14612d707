import { useTile } from '@vandrel/framework/tile';
import { loadAndTrackTurnover, TurnoverCard } from './turnover-card';

export function HeadcountTile() {
  const figures = useTile({
    load: (company) => loadAndTrackTurnover('headcount', company, { isMainDashboard: true }),
  });
  return figures && <TurnoverCard kind="headcount" figures={figures} isMainDashboard />;
}
