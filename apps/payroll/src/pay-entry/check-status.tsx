import { useText } from '@vandrel/framework/locale';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import type { PayrollCheck } from '../model/payroll-check';
import type { Key } from './texts/en';

/** The colors of each status, most urgent first. */
const looks = {
  saving: 'informational',
  attention: 'danger',
  unsaved: 'warning',
  none: undefined,
  ready: 'affirmative',
} as const;
export type CheckStatus = keyof typeof looks;

export function checkStatusOf(check: PayrollCheck): CheckStatus {
  if (check._isProcessing) return 'saving';
  if (check.needsAttention) return 'attention';
  if (check.isUIDirty()) return 'unsaved';
  return check.isNewCheck() ? 'none' : 'ready';
}

/** Returns the most urgent status of these checks. */
export function mostUrgentStatusOf(checks: readonly PayrollCheck[]): CheckStatus {
  const found = new Set(checks.map(checkStatusOf));
  const byUrgency = Object.keys(looks) as CheckStatus[];
  return byUrgency.find((status) => found.has(status)) ?? 'none';
}

export function Status({ status }: { status: CheckStatus }) {
  const text = useText<Key>();
  return (
    <span className="payroll-status">
      {status !== 'none' && (
        <ZrtStatus data-variant={looks[status]}>{text(`payroll.entry.status.${status}`)}</ZrtStatus>
      )}
    </span>
  );
}
