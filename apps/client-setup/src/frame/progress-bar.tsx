import { autoIdProps } from '@vandrel/framework/auto-id';
import { useText } from '@vandrel/framework/locale';
import { QuonProgressIndicator } from '@vandrel/quon/react/progress-indicator';
import type { Key } from '../texts/en';

interface ProgressBarProps {
  completed: number;
  total: number;
  autoId?: string;
}

const percentOf = (completed: number, total: number): number =>
  total > 0 ? Math.round((completed / total) * 100) : 0;

export function ProgressBar({ completed, total, autoId }: ProgressBarProps) {
  const text = useText<Key>();
  return (
    <QuonProgressIndicator
      stacked
      value={percentOf(completed, total)}
      {...autoIdProps(autoId && `${autoId}.progressIndicatorBar`)}
    >
      <span slot="label">{text('setup.progress', completed, total)}</span>
    </QuonProgressIndicator>
  );
}
