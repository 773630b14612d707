import { useTile } from '@vandrel/framework/tile';
import { reportedTurnover, TurnoverCard } from './turnover-card';

export function TurnoverTile() {
  const figures = useTile({ title: 'hr.turnover.title', load: (company) => reportedTurnover('turnover', true, company) });
  return figures && <TurnoverCard kind="turnover" figures={figures} isMainDashboard />;
}
