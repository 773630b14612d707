import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';

/** For a company whose payroll is closed to the user. */
export function NoAccess() {
  return (
    <>
      <QelUnifiedHeader titleKey="payroll.center.title" />
      <QelEmptyStateMessage icon="lock-locked" title="payroll.noAccess.title" description="payroll.noAccess.text" />
    </>
  );
}
