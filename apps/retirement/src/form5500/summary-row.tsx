import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';
import { Tip } from './tip';

interface SummaryRowProps {
  /** Without a label, the row is hidden. */
  label?: string;
  /** Can have several lines. */
  value?: ReactNode;
  isBold?: boolean;
  testId?: string;
  tooltip?: string;
  /** If true, an empty value is shown as “none”. */
  fallback?: boolean;
}

/** Shows a question with its answer as text. */
export function SummaryRow({
  label,
  value,
  isBold,
  testId,
  tooltip,
  fallback = true,
}: SummaryRowProps) {
  const text = useText<Key>();
  if (!label) return null;
  const none = fallback ? text('retirement.compliance.5500.summary.generic.none') : null;
  return (
    <div className="form5500-summary" data-bold={isBold || undefined} data-testid={testId}>
      <span>
        {label}
        <Tip text={tooltip} isHelpOnly />
      </span>
      <span>{value || none}</span>
    </div>
  );
}
