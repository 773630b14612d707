import { QelButton } from '@vandrel/framework/kit/button';
import type { TimeAccount } from '@vandrel/time/account';
import { openAvailability } from './open-availability';

export function AvailabilityButton({ account }: { account: TimeAccount }) {
  return (
    <QelButton
      kind="tertiary"
      text="vandrel.app.time.shared.employee.availability.title"
      autoId="employeeAvailability"
      onClick={() => openAvailability(account)}
    />
  );
}
