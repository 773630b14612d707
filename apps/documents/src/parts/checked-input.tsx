import { type ComponentProps, useLayoutEffect, useRef } from 'react';

/** For what the browser can't judge by itself: with a fault the field counts as wrong. */
export function CheckedInput({ fault, ...input }: ComponentProps<'input'> & { fault?: string }) {
  const place = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => place.current!.setCustomValidity(fault ?? ''), [fault]);
  return <input {...input} ref={place} />;
}
