import { type ComponentProps, useLayoutEffect, useRef } from 'react';

/** What speaks against it may lie in other fields: the browser can’t tell. */
export function CheckedInput({ isWrong, ...input }: ComponentProps<'input'> & { isWrong: boolean }) {
  const place = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => place.current!.setCustomValidity(isWrong ? 'wrong' : ''), [isWrong]);
  return <input ref={place} {...input} />;
}
