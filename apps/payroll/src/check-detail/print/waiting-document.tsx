import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';

/**
 * Shown when a document took too long to open by itself. The browser allows that only right after a
 * click.
 */
export const WaitingDocument = ({ onOpen }: { onOpen(): void }) => (
  <QelAlert status="INFORMATION" text="payroll.print.blocked">
    <QelButton text="payroll.print.open" onClick={onOpen} />
  </QelAlert>
);
