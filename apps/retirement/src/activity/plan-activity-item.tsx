import { formats } from '@vandrel/quon/formats';
import { testId } from '@vandrel/quon/test-ids';
import { ids } from './ids';

const id = ids.PLAN_ACTIVITY.CARD.ACTIVITY_ITEM;

interface PlanActivityItemProps {
  /** A code, or what a category is called. */
  name: string;
  label: string;
  value: number | undefined;
  /** The sum of those below it. */
  isMainItem?: boolean;
}

/** One amount of what has moved, as a line of `Facts`. */
export const PlanActivityItem = ({ name, label, value = 0, isMainItem }: PlanActivityItemProps) => (
  <div data-total={isMainItem}>
    <dt data-testid={testId(id.LABEL, name)}>{label}</dt>
    <dd data-testid={testId(id.VALUE, name)}>{formats.currency.display(value)}</dd>
  </div>
);
