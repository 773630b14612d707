import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import type { AdminTimeCard } from '@vandrel/time/admin-time-card';
import { sumBy } from 'es-toolkit';
import type { Key as SummaryKey } from '../summary/texts/en';
import { periodStatus } from './statuses';
import type { Key } from './texts/en';

/** Shows what has to be done before the card can go to payroll. */
export function PeriodApproval({ card, autoId }: { card: AdminTimeCard; autoId: string }) {
  const text = useText<Key | SummaryKey>();
  const { status, employeeText } = periodStatus(card);
  const missingCount = sumBy(card.Days, ({ MissingPunchCount }) => MissingPunchCount);
  return (
    <>
      {status && (
        <QelStatusIndicator
          statusType={status.look}
          text={missingCount > 0 ? `${text(status.text)} (${missingCount})` : status.text}
          autoId={`${autoId}.${missingCount > 0 ? 'missingPunch' : 'managerStatus'}`}
        />
      )}
      {employeeText && (
        <small data-vndlautoid={`${autoId}.employee.approvalStatus`}>{text(employeeText)}</small>
      )}
    </>
  );
}
