import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { itemStatuses } from '../shared/codes';
import type { ChecklistItem } from '../shared/records';
import type { Key } from './texts/en';

/** In display order. */
export const statuses = [
  [itemStatuses.incomplete, 'taxes.checklist.incomplete'],
  [itemStatuses.complete, 'taxes.checklist.complete'],
  [itemStatuses.notApplicable, 'taxes.checklist.ignored'],
] as const satisfies readonly (readonly [string, Key])[];

const looks: Readonly<Record<string, string>> = {
  [itemStatuses.incomplete]: 'WARNING',
  [itemStatuses.complete]: 'SUCCESS',
};

/** The status of an item. An unknown status is shown as "not applicable". */
export function ChecklistStatusChip({
  itemChecked = '',
  autoId,
}: Pick<ChecklistItem, 'itemChecked'> & { autoId?: string }) {
  const [, text] = statuses.find(([status]) => status === itemChecked) ?? statuses[2];
  return <QelStatusIndicator statusType={looks[itemChecked]} text={text} autoId={autoId} />;
}
