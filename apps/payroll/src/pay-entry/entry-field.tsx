import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { type Limits, limitsOf } from '@vandrel/payroll/figures';
import { FigureField } from '../figure-field/figure-field';
import type { FaultyEntry } from '../model/edited-record';
import type { EntryColumnName } from './columns';
import type { Key } from './texts/en';

interface EntryFieldProps {
  name:
    | EntryColumnName
    | 'amount'
    | 'additionalRate'
    | 'additionalAmountOverride'
    | 'overrideOvertimeFactor'
    | 'shortfallCollectionAmount';
  /** The earning or vendor that the figure belongs to. */
  about: string;
  value: string;
  /** The value that the user entered. */
  entry?: string;
  fault: FaultyEntry | undefined;
  /** The limits, if they differ from the usual ones. */
  limits?: Limits;
  autoId?: string;
  labelAutoId?: string;
  onChange(text: string): void;
  onFocus?(): void;
}

export function EntryField({ name, fault, limits = limitsOf(name), ...props }: EntryFieldProps) {
  const text = useText<Key>();
  const reasonOf = ({ fault }: FaultyEntry) => {
    if (fault === 'number') return text(`payroll.entry.fault.${name}`);
    const limit = fault === 'minValue' ? limits.min : limits.max;
    return text(`payroll.entry.fault.${fault}`, figureText(limit));
  };
  return (
    <FigureField
      {...props}
      name={name}
      label={text(`payroll.entry.${name}`)}
      faultyText={fault?.text}
      fault={fault && reasonOf(fault)}
    />
  );
}
