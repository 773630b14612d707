import { FieldFrame } from '@vandrel/framework/kit/field';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { emit } from '@vandrel/zarnet/runtime';
import { type ChangeEvent, useId, useRef } from 'react';

interface HoldCommentFieldProps {
  name: string;
  autoId: string;
  label: string;
  defaultValue: string;
  /** The text of an earlier visit that wasn't saved. */
  draft?: string;
  error?: string;
}

const maxLength = 100;

/** Tells the surrounding form once that the user has started to type. */
export function HoldCommentField({
  name,
  autoId,
  label,
  defaultValue,
  draft,
  error,
}: HoldCommentFieldProps) {
  const id = useId();
  const isDirty = useRef(false);
  const change = ({ target }: ChangeEvent<HTMLTextAreaElement>) => {
    if (isDirty.current || target.value.trim() === defaultValue.trim()) return;
    isDirty.current = true;
    emit(target, 'zrtEventFormFieldStatusChange', {
      field: name,
      dirty: true,
      busy: false,
      invalid: false,
    });
  };
  return (
    <FieldFrame className="qel-field" id={id} label={label} message={error}>
      <textarea
        id={id}
        name={name}
        rows={2}
        maxLength={maxLength}
        defaultValue={draft ?? defaultValue}
        data-autofocus
        data-testid={autoId}
        aria-invalid={Boolean(error)}
        aria-describedby={error && `${id}-error`}
        onChange={change}
      />
      <ZrtCharcount slot="bottom" max={maxLength} />
    </FieldFrame>
  );
}
