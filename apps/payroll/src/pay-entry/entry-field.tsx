import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { type Limits, limitsOf } from '@vandrel/payroll/figures';
import { FigureField } from '../figure-field/figure-field';
import type { FaultyEntry } from '../model/edited-record';
import type { EntryColumnName } from './columns';
import type { Key } from './texts/en';

interface EntryFieldProps {
  name: EntryColumnName | 'amount' | 'additionalRate' | 'additionalAmountOverride' | 'overrideOvertimeFactor' | 'shortfallCollectionAmount';
  /** What the figure belongs to: the earning, or the vendor. */
  about: string;
  value: string;
  /** What has been entered itself. */
  entry?: string;
  fault: FaultyEntry | undefined;
  /** Where they are others than usual. */
  limits?: Limits;
  autoId?: string;
  labelAutoId?: string;
  onChange(text: string): void;
  onFocus?(): void;
}

/** A figure of a check's line. */
export function EntryField({ name, fault, limits = limitsOf(name), ...props }: EntryFieldProps) {
  const text = useText<Key>();
  const reasonOf = ({ fault }: FaultyEntry) =>
    fault === 'number'
      ? text(`payroll.entry.fault.${name}`)
      : text(`payroll.entry.fault.${fault}`, figureText(limits[fault === 'minValue' ? 'min' : 'max']));
  return (
    <FigureField {...props} name={name} label={text(`payroll.entry.${name}`)} faultyText={fault?.text} fault={fault && reasonOf(fault)} />
  );
}
