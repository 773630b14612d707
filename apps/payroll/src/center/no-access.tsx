import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { isStaff } from '@vandrel/framework/runtime-config';

/** Shown if the user may not run the company's payroll. */
export function NoAccess() {
  return (
    <>
      <QelUnifiedHeader titleKey="payroll.center.title" breadcrumb={<QelBackLink />} />
      <QelEmptyStateMessage
        icon="lock-locked"
        title="payroll.noAccess.title"
        description={isStaff() ? 'payroll.noAccess.toStaff' : 'payroll.noAccess.text'}
      />
    </>
  );
}
