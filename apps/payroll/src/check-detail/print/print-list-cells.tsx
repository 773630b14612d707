import { Money } from '@vandrel/framework/kit/money';
import { useText } from '@vandrel/framework/locale';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import type { PrintRow } from './print-list-controller';
import type { Key } from './texts/en';

interface CellProps {
  row: PrintRow;
}

export const PayeeCell = ({ row: { name, number } }: CellProps) => (
  <span className="payroll-print-payee">
    <span className="qel-list-name">{name}</span>
    {number && <small>{number}</small>}
  </span>
);

export const AmountCell = ({ row: { amount } }: CellProps) => <Money amount={amount} />;

export function CheckKindCell({ row: { kind = '' } }: CellProps) {
  return useText<Key>()(`payroll.printList.kind.${kind}` as Key);
}

export function PrintStateCell({ row: { isPrinted } }: CellProps) {
  const text = useText<Key>();
  // Some services don't send this.
  if (isPrinted === undefined) return undefined;
  return isPrinted ? (
    <ZrtStatus data-variant="affirmative">{text('payroll.printList.printed')}</ZrtStatus>
  ) : (
    text('payroll.printList.unprinted')
  );
}
