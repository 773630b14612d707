import { useText } from '@vandrel/framework/locale';
import { retirementApps } from '../../shared/codes';
import { SentConfirmation } from '../../shared/sent-confirmation';
import { dayText } from '../../shared/typed-cell';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import type { Draft } from './payroll-import';

/** Confirms that the payroll was sent. */
export function Confirmation({ draft: { checkDate, confirmationNumber } }: { draft: Draft }) {
  const text = useText<Key>();
  return (
    <SentConfirmation
      title={text('retirement.import.payroll.sent', dayText(checkDate))}
      text={confirmationNumber && text('retirement.import.payroll.sent.number', confirmationNumber)}
      back={{ text: 'retirement.payrollHistoryDetails.backButton', app: retirementApps.payroll }}
      testId={ids.IMPORT_PAYROLL.CONFIRMATION}
    />
  );
}
