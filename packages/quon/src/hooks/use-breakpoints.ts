import { isEqual } from 'es-toolkit';
import { useLayoutEffect, useState } from 'react';
import { useStableCallback } from './use-stable-callback';
import { useDebounce, useThrottle } from './use-timing';

export type Breakpoints = [ref: (element: Element | null) => void, ...flags: boolean[]];

const OFF = "'false'";

/**
 * Returns which breakpoints of the theme apply to an element. Breakpoints are given by the names of
 * their custom properties:
 *
 *     const [ref, isNarrow] = useBreakpoints(['--quon-breakpoint-tiger']);
 *     return <div ref={ref}>{isNarrow ? <List /> : <Table />}</div>;
 *
 * If the value of a breakpoint is a width, it applies while the element isn't wider. Any other
 * breakpoint applies wherever the theme defines it.
 */
export function useBreakpoints(
  names: readonly string[],
  { wait = 300, method }: { wait?: number; method?: 'throttle' | 'debounce' } = {},
): Breakpoints {
  const [element, setElement] = useState<Element | null>(null);
  const [flags, setFlags] = useState<boolean[]>([]);

  const evaluate = useStableCallback(() => {
    if (!element) return;
    const newFlags = names.map((name) => applies(name, element as HTMLElement));
    setFlags((flags) => (isEqual(flags, newFlags) ? flags : newFlags));
  });
  const [debounced] = useDebounce(evaluate, wait);
  const [throttled] = useThrottle(evaluate, wait);
  const onResize = useStableCallback(method === 'throttle' ? throttled : debounced);

  // Most callers create a new list for each render, so the effect depends on the joined names
  // instead.
  const joinedNames = names.join();
  useLayoutEffect(() => {
    if (!element) return;
    for (const name of joinedNames.split(','))
      (element as HTMLElement).style.setProperty(`${name}-active`, `var(${name}, ${OFF})`);
    evaluate();
    const observer = new ResizeObserver(onResize);
    observer.observe(element);
    return () => observer.disconnect();
  }, [element, joinedNames, evaluate, onResize]);

  return [setElement, ...flags];
}

function applies(name: string, element: HTMLElement): boolean {
  const value = getComputedStyle(element).getPropertyValue(`${name}-active`).trim();
  const width = /^([\d.]+)px$/.exec(value)?.[1];
  // Safari returns the value with double quotes.
  const isOff = value.replaceAll('"', "'") === OFF;
  return width ? element.offsetWidth <= Number(width) : !isOff;
}
