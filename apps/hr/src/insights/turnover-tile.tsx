import { useTile } from '@vandrel/framework/tile';
import { loadAndTrackTurnover, TurnoverCard } from './turnover-card';

export function TurnoverTile() {
  const figures = useTile({
    load: (company) => loadAndTrackTurnover('turnover', company, { isMainDashboard: true }),
  });
  return figures && <TurnoverCard kind="turnover" figures={figures} isMainDashboard />;
}
