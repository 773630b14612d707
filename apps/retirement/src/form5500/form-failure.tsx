import { Failure } from '@vandrel/framework/kit/failure';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import type { Key } from './texts/en';
import { useForm5500 } from './wizard';

/** Shows the latest error. It scrolls into view. */
export const FormFailure = observer(function FormFailure({
  header = 'form5500.failed',
}: {
  header?: Key;
}) {
  const { error } = useForm5500();
  const containerRef = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (error) containerRef.current?.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
  }, [error]);
  return (
    error !== undefined && (
      <div ref={containerRef} className="form5500-failure">
        <Failure header={header} error={error} />
      </div>
    )
  );
});

/** Says that the check of the answers has failed. Without it, errors in the answers are unknown. */
export const CheckFailure = observer(function CheckFailure() {
  const { checkError, validate } = useForm5500();
  if (checkError === undefined) return null;
  return (
    <Failure
      header="form5500.notChecked"
      error={checkError}
      action={{ text: 'qel.core.label.retry', run: validate }}
    />
  );
});
