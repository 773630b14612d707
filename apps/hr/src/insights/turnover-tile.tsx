import { useTile } from '@vandrel/framework/tile';
import { reportedTurnover, TurnoverCard } from './turnover-card';

export function TurnoverTile() {
  const figures = useTile({ load: (company) => reportedTurnover('turnover', true, company) });
  return figures && <TurnoverCard kind="turnover" figures={figures} isMainDashboard />;
}
