import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';

/** The browser opens a document only right after a click, and this one has taken longer. */
export const WaitingDocument = ({ onOpen }: { onOpen(): void }) => (
  <QelAlert status="INFORMATION" text="payroll.print.blocked">
    <QelButton text="payroll.print.open" onClick={onOpen} />
  </QelAlert>
);
