import { useTile } from '@vandrel/framework/tile';
import { loadAndTrackTurnover, TurnoverCard } from './turnover-card';

export function TurnoverTile() {
  const figures = useTile({ load: (company) => loadAndTrackTurnover('turnover', true, company) });
  return figures && <TurnoverCard kind="turnover" figures={figures} isMainDashboard />;
}
