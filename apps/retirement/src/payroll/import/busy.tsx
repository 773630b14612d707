import { useText } from '@vandrel/framework/locale';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import type { Key } from '../texts/en';

/** Says that the service is processing the payroll. Screen readers read it, too. */
export function Busy({ slot }: { slot?: string }) {
  const text = useText<Key>();
  return (
    <ZrtBusyIndicator slot={slot} busy>
      <span slot="busy">{text('retirement.import.payroll.busy')}</span>
      <span slot="done">{text('retirement.import.payroll.done')}</span>
    </ZrtBusyIndicator>
  );
}
