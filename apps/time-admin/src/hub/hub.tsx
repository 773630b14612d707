import './hub.css';
import { usePlace } from '@vandrel/framework/place';
import type { StatusId } from '../status-board/codes';
import { ComparingHoursCard } from './comparing-hours-card';
import { TasksCard } from './tasks-card';
import { TimeClocksCard } from './time-clocks-card';
import { TimeSummaryCard } from './time-summary-card';
import { WhoIsInCard } from './who-is-in-card';

interface HubProps {
  /**
   * `status`: the status board shows only employees with these statuses. If it is empty, it shows
   * all.
   */
  setActiveTab(tab: 'STATUS_BOARD', status: readonly StatusId[]): void;
}

/** The overview: who is at work, the hours of the week, and open tasks. */
export function Hub({ setActiveTab }: HubProps) {
  const { company } = usePlace();
  return (
    // The key resets all cards when the company changes, as their settings only apply to one
    // company.
    <div key={company?.caid} className="time-hub">
      <WhoIsInCard onOpen={(status) => setActiveTab('STATUS_BOARD', status)} />
      <TasksCard />
      <TimeClocksCard />
      <ComparingHoursCard />
      <TimeSummaryCard />
    </div>
  );
}
