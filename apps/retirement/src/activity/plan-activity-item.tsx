import { formats } from '@vandrel/quon/formats';
import { testId } from '@vandrel/quon/test-ids';
import { ids } from './ids';

const id = ids.PLAN_ACTIVITY.CARD.ACTIVITY_ITEM;

interface PlanActivityItemProps {
  /** The code of the activity, or the label of a category. */
  name: string;
  label: string;
  value: number | undefined;
  /** True for the total of the items below. */
  isMainItem?: boolean;
}

/** Shows one amount as a row of `Facts`. */
export const PlanActivityItem = ({ name, label, value = 0, isMainItem }: PlanActivityItemProps) => (
  <div data-total={isMainItem}>
    <dt data-testid={testId(id.LABEL, name)}>{label}</dt>
    <dd data-testid={testId(id.VALUE, name)}>{formats.currency.display(value)}</dd>
  </div>
);
