import { FieldFrame } from '@vandrel/framework/kit/field';
import {
  type Option,
  QelOptionSelector,
  type SelectorProps,
} from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { type ReactNode, useId } from 'react';
import type { Key } from './texts/en';

interface SelectionProps
  extends Pick<
    SelectorProps,
    'name' | 'options' | 'value' | 'multiple' | 'disabled' | 'autoId' | 'excludes' | 'onApply'
  > {
  label: string;
  required?: boolean;
  hint?: ReactNode;
}

/** A labeled field that selects one or several entries of a long list. */
export function SelectorField({ label, required, hint, ...selector }: SelectionProps) {
  const id = useId();
  return (
    <FieldFrame className="qel-field" id={id} label={label} required={required}>
      <QelOptionSelector {...selector} header={label} all={selector.multiple} />
      {hint && <small className="reports-option-hint">{hint}</small>}
    </FieldFrame>
  );
}

/** Returns a text such as "3 of 24". */
export function ChosenCount({ chosen, total }: { chosen: number; total: number }) {
  const text = useText<Key>();
  if (chosen === 0) return text('reports.options.chosen.none');
  return chosen === total
    ? text('reports.options.chosen.all', total)
    : text('reports.options.chosen', chosen, total);
}

export type { Option };
