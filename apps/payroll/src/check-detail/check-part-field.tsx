import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import type { Limits } from '@vandrel/payroll/figures';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { FigureField, type FigureFieldProps } from '../figure-field/figure-field';
import type { FaultyEntry } from '../model/edited-record';
import type { Key } from './taxes/texts/en';

interface Part<N extends string> {
  readonly name: string;
  readonly hasFaults: boolean;
  faultOf(name: N): FaultyEntry | undefined;
  limitsOf(name: N): Limits;
}
interface PartFieldProps<N extends string>
  extends Pick<
    FigureFieldProps,
    'label' | 'autoId' | 'autoFocus' | 'readOnly' | 'onChange' | 'onLeave'
  > {
  part: Part<N> & { readonly [K in N]: BigDecimal | null | undefined };
  name: N;
  /** The message for a required field that is empty. */
  missing?: string;
}

/** A field for one figure of a part of a check, such as a tax, with its error. */
export const CheckPartField = observer(function CheckPartField<N extends string>({
  part,
  name,
  missing,
  ...field
}: PartFieldProps<N>) {
  const text = useText<Key>();
  const faultyEntry = part.faultOf(name);
  const faultText = () => {
    if (!faultyEntry) return part.hasFaults ? missing : undefined;
    const { fault } = faultyEntry;
    if (fault === 'number') return text('payroll.tax.fault.number');
    const { min, max } = part.limitsOf(name);
    return text(`payroll.tax.fault.${fault}`, figureText(fault === 'minValue' ? min : max));
  };
  return (
    <FigureField
      {...field}
      name={name}
      about={part.name}
      value={figureText(part[name])}
      faultyText={faultyEntry?.text}
      fault={faultText()}
    />
  );
}) as <N extends string>(props: PartFieldProps<N>) => ReactNode;
