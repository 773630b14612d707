import { Failure } from '@vandrel/framework/kit/failure';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import type { Key } from './texts/en';
import { useForm5500 } from './wizard';

/** What has failed last. It comes into sight. */
export const FormFailure = observer(function FormFailure({ header = 'form5500.failed' }: { header?: Key }) {
  const { error } = useForm5500();
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (error) place.current?.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
  }, [error]);
  return (
    error !== undefined && (
      <div ref={place} className="form5500-failure">
        <Failure header={header} error={error} />
      </div>
    )
  );
});

/** Nobody knows what is wrong with the answers until they have been checked. */
export const CheckFailure = observer(function CheckFailure() {
  const { checkError, validate } = useForm5500();
  if (checkError === undefined) return null;
  return <Failure header="form5500.notChecked" error={checkError} action={{ text: 'qel.core.label.retry', run: validate }} />;
});
