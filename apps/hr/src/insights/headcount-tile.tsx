import { useTile } from '@vandrel/framework/tile';
import { reportedTurnover, TurnoverCard } from './turnover-card';

export function HeadcountTile() {
  const figures = useTile({ load: (company) => reportedTurnover('headcount', true, company) });
  return figures && <TurnoverCard kind="headcount" figures={figures} isMainDashboard />;
}
