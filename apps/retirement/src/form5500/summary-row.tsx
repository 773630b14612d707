import { useText } from '@vandrel/framework/locale';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';
import { Tip } from './tip';

interface SummaryRowProps {
  /** Without one there is no row. */
  label?: string;
  /** A text may have several lines. */
  value?: ReactNode;
  isBold?: boolean;
  testId?: string;
  tooltip?: string;
  /** Whether an empty value is said to be none. */
  fallback?: boolean;
}

/** A question with its answer, for whoever reads it. */
export function SummaryRow({ label, value, isBold, testId, tooltip, fallback = true }: SummaryRowProps) {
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
