import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import type { ChoiceItem } from '../records';
import type { Key } from '../texts/en';

interface ChosenItemsProps {
  id: string;
  items: readonly ChoiceItem[];
  onDelete(item: ChoiceItem): void;
}

const mostShown = 5;

export function ChosenItems({ id, items, onDelete }: ChosenItemsProps) {
  const text = useText<Key>();
  const [showsAll, setShowsAll] = useState(false);
  const shownItems = showsAll ? items : items.slice(0, mostShown);
  if (items.length === 0) return null;
  const testId = `vandrel.payroll.statusManager.${id}.chosen`;
  return (
    <div className="psm-chosen" data-testid={testId}>
      {shownItems.map((item, index) => (
        <span
          key={item.value}
          data-testid={`${testId}.${index}${index < mostShown ? '' : '.hidden'}`}
        >
          <QelCapsule text={item.label} onDismiss={() => onDelete(item)} />
        </span>
      ))}
      {shownItems.length < items.length && (
        <button type="button" className="zrt-link" onClick={() => setShowsAll(true)}>
          {text('psm.moreChosen', items.length - shownItems.length)}
        </button>
      )}
    </div>
  );
}
