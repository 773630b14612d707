import { boardAnalytics } from './board-analytics';
import { statusIds } from './codes';
import type { PeopleByStatus } from './who-is-in';

const statusOf = (counts: PeopleByStatus | undefined) =>
  counts ? statusIds.map((id) => `${id}: ${counts[id]}`).join(', ') : 'Error Displayed';

export const reportTile = (counts: PeopleByStatus | undefined) =>
  boardAnalytics.QuonEmployeeStatusBoardLoaded({ successStatus: counts !== undefined, tileStatus: statusOf(counts) });

export function reportOpening(counts: PeopleByStatus, linkText: string): void {
  boardAnalytics.QuonEmployeeStatusBoardNavigateToTAAHub({ successStatus: true, tileStatus: statusOf(counts) });
  boardAnalytics.EmployeeStatusBoardNavigation({ origin: 'Dashboard', linkText, originDetails: 'Employee Status Board' });
}
