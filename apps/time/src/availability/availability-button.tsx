import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import type { Key } from '@vandrel/time/texts';
import { openAvailability } from './open-availability';

export function AvailabilityButton({ account }: { account: TimeAccount }) {
  const text = useText<Key>();
  return (
    <QelButton
      kind="tertiary"
      text={text('vandrel.app.time.shared.employee.availability.title')}
      autoId="employeeAvailability"
      onClick={() => openAvailability(account)}
    />
  );
}
