import type { StatusType } from '@vandrel/time/codes';
import { hubAnalytics } from '../hub/hub-analytics';
import { boardAnalytics } from './board-analytics';
import { statuses, statusIds } from './codes';

type Totals = Readonly<Record<StatusType, number>>;
const statusOf = (totals: Totals | undefined) =>
  totals ? statusIds.map((id) => `${id}: ${totals[statuses[id].code]}`).join(', ') : 'Error Displayed';

export const reportTile = (totals: Totals | undefined) =>
  hubAnalytics.QuonEmployeeStatusBoardLoaded({ successStatus: totals !== undefined, tileStatus: statusOf(totals) });

export function reportOpening(totals: Totals, linkText: string): void {
  hubAnalytics.QuonEmployeeStatusBoardNavigateToTAAHub({ successStatus: true, tileStatus: statusOf(totals) });
  boardAnalytics.EmployeeStatusBoardNavigation({ origin: 'Dashboard', linkText, originDetails: 'Employee Status Board' });
}
