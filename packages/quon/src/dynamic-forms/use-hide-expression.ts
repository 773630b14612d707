import { getIn } from 'final-form';
import { useLayoutEffect, useRef, useState } from 'react';
import { useForm } from 'react-final-form';
import { useStableCallback } from '../hooks/use-stable-callback';
import { findValueDFS } from './answers';
import { isFieldHidden } from './is-field-hidden';

type Answers = Record<string, any>;

/**
 * Whether a field is hidden by another answer. `isFieldHidden` explains the expressions. Without
 * one, the field is shown.
 *
 * When the user's answer hides the field, the field's own value becomes null, or is removed with
 * `clearToAbsent`. When an answer shows the field again, `resetOnShow` empties it. Opening or
 * resetting the form doesn't change the saved values.
 */
export function useHideExpression(
  name: string,
  expression?: string,
  clearToAbsent = false,
  resetOnShow = false,
): boolean {
  const form = useForm<Answers>('useHideExpression');
  const [expected = '', key = ''] = expression?.split(':') ?? [];
  const dependsOnAnswer = expected !== '' && key !== '';

  const isHiddenBy = (values: Answers | undefined) => {
    const section = name.split('.')[0]!;
    return isFieldHidden(expression ?? '', () => findValueDFS(values?.[section], key, name));
  };
  const [hidden, setHidden] = useState(
    () => !dependsOnAnswer || isHiddenBy(form.getState().values),
  );
  const latest = useRef<{ hidden: boolean; values?: Answers; saved: unknown }>({
    hidden,
    saved: null,
  });

  const update = useStableCallback((values: Answers, saved: Answers | undefined) => {
    const previous = latest.current;
    const current = { hidden: isHiddenBy(values), values, saved };
    latest.current = current;
    setHidden(current.hidden);
    // When a form is filled or reset, `values` and `saved` are the same object. Then the user
    // hasn't changed anything.
    const isAnswered = previous.values !== values && previous.saved === saved && values !== saved;
    if (current.hidden === previous.hidden || !isAnswered) return;
    if (!current.hidden) {
      if (resetOnShow) form.change(name, '');
      return;
    }
    const value = getIn(values, name);
    const isEmpty = value === undefined || value === null || value === '';
    if (!isEmpty) form.change(name, clearToAbsent ? undefined : null);
  });
  useLayoutEffect(() => {
    if (!dependsOnAnswer) return;
    return form.subscribe(({ values, initialValues }) => update(values, initialValues), {
      values: true,
      initialValues: true,
    });
  }, [form, update, dependsOnAnswer, name, expression]);

  if (!expression) return false;
  return !dependsOnAnswer || hidden;
}
