import { getIn } from 'final-form';
import { useLayoutEffect, useRef, useState } from 'react';
import { useForm } from 'react-final-form';
import { useStableCallback } from '../hooks/use-stable-callback';
import { findValueDFS } from './answers';
import { isFieldHidden } from './is-field-hidden';

type Answers = Record<string, any>;

/**
 * Whether a field is hidden by another answer. The expression "Y:KEY" hides it while the answer
 * under that key is blank or Y, "!Y:KEY" while it is blank or anything but Y, and "true" always.
 *
 * When an answer hides the field, the field's own answer goes, to null or with `clearToAbsent`
 * altogether; when one shows it, `resetOnShow` empties it. Only what somebody answers has that
 * effect: to open a form, or to undo what was entered, leaves the saved answers as they are.
 */
export function useHideExpression(
  name: string,
  expression?: string,
  clearToAbsent = false,
  resetOnShow = false,
): boolean {
  const form = useForm<Answers>('useHideExpression');
  const [expected = '', key = ''] = expression?.split(':') ?? [];
  const canChange = expected !== '' && key !== '';

  const isHiddenBy = (values: Answers | undefined) =>
    isFieldHidden(expression ?? '', () => findValueDFS(values?.[name.split('.')[0]!], key, name));
  const [hidden, setHidden] = useState(() => !canChange || isHiddenBy(form.getState().values));
  const last = useRef<{ hidden: boolean; values?: Answers; saved: unknown }>({
    hidden,
    saved: null,
  });

  const follow = useStableCallback((values: Answers, saved: Answers | undefined) => {
    const before = last.current;
    const now = { hidden: isHiddenBy(values), values, saved };
    last.current = now;
    setHidden(now.hidden);
    // When a form is filled or reset, `values` and `saved` are the same object. Then the user
    // hasn't changed anything.
    const isAnswered = before.values !== values && before.saved === saved && values !== saved;
    if (now.hidden === before.hidden || !isAnswered) return;
    const own = getIn(values, name);
    if (!now.hidden) resetOnShow && form.change(name, '');
    else if (own !== undefined && own !== null && own !== '')
      form.change(name, clearToAbsent ? undefined : null);
  });
  useLayoutEffect(() => {
    if (!canChange) return;
    return form.subscribe(({ values, initialValues }) => follow(values, initialValues), {
      values: true,
      initialValues: true,
    });
  }, [form, follow, canChange, name, expression]);

  if (!expression) return false;
  return !canChange || hidden;
}
