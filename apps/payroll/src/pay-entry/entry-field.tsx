import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { FigureField } from '../figure-field/figure-field';
import type { FaultyEntry } from '../model/edited-record';
import { limitsOf } from '../model/figures';
import type { LineEntry } from './columns';
import type { Key } from './texts/en';

export interface EntryFieldProps {
  name: LineEntry | 'amount' | 'additionalRate' | 'additionalAmountOverride' | 'overrideOvertimeFactor';
  /** What the figure belongs to: the earning, or the vendor. */
  about: string;
  value: string;
  fault: FaultyEntry | undefined;
  autoId?: string;
  onEnter(text: string): void;
  onFocus?(): void;
}

/** A figure of a check's line. */
export function EntryField({ name, fault, ...props }: EntryFieldProps) {
  const text = useText<Key>();
  const reasonOf = ({ fault }: FaultyEntry) =>
    fault === 'number'
      ? text(`payroll.entry.fault.${name}`)
      : text(`payroll.entry.fault.${fault}`, figureText(limitsOf(name)[fault === 'minValue' ? 'min' : 'max']));
  return (
    <FigureField {...props} name={name} label={text(`payroll.entry.${name}`)} faultyText={fault?.text} fault={fault && reasonOf(fault)} />
  );
}
