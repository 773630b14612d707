import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { itemStatuses } from '../shared/codes';
import type { ChecklistItem } from '../shared/records';
import type { Key } from './texts/en';

const texts = {
  [itemStatuses.incomplete]: 'taxes.checklist.incomplete',
  [itemStatuses.complete]: 'taxes.checklist.complete',
  [itemStatuses.notApplicable]: 'taxes.checklist.ignored',
} as const satisfies Record<string, Key>;

/** The statuses that the user can choose, with their texts. */
export const statusOptions: readonly (readonly [status: string, text: Key])[] =
  Object.entries(texts);

const statusTypes: Readonly<Record<string, string>> = {
  [itemStatuses.incomplete]: 'WARNING',
  [itemStatuses.complete]: 'SUCCESS',
};

/** The status of an item. An unknown status is shown as "not applicable". */
export function ChecklistStatusChip({
  itemChecked = '',
  autoId,
}: Pick<ChecklistItem, 'itemChecked'> & { autoId?: string }) {
  const isKnown = Object.hasOwn(texts, itemChecked);
  const status = isKnown ? (itemChecked as keyof typeof texts) : itemStatuses.notApplicable;
  return (
    <QelStatusIndicator statusType={statusTypes[status]} text={texts[status]} autoId={autoId} />
  );
}
