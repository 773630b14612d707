import './hub.css';
import { usePlace } from '@vandrel/framework/place';
import type { StatusId } from '../status-board/codes';
import { ComparingHoursCard } from './comparing-hours-card';
import { TasksCard } from './tasks-card';
import { TimeClocksCard } from './time-clocks-card';
import { TimeSummaryCard } from './time-summary-card';
import { WhoIsInCard } from './who-is-in-card';

interface HubProps {
  /** `status`: with those people alone who are there; with all where it is empty. */
  setActiveTab(tab: 'STATUS_BOARD', status: readonly StatusId[]): void;
}

/** Time at a glance: who is at work, what the week has come to, and what somebody should see to. */
export function Hub({ setActiveTab }: HubProps) {
  const { company } = usePlace();
  return (
    // Nothing that was chosen for one company holds for the next.
    <div key={company?.caid} className="time-hub">
      <WhoIsInCard onOpen={(status) => setActiveTab('STATUS_BOARD', status)} />
      <TasksCard />
      <TimeClocksCard />
      <ComparingHoursCard />
      <TimeSummaryCard />
    </div>
  );
}
