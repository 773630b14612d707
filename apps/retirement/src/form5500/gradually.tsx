import { type ReactNode, useEffect, useState } from 'react';

/** So many at once. */
const portion = 8;

/** Draws the first at once, the others frame by frame, so that nobody waits for hundreds. With another `key` it begins anew. */
export function Gradually({ children }: { children: readonly ReactNode[] }) {
  const [count, setCount] = useState(portion);
  const { length } = children;
  useEffect(() => {
    if (count >= length) return;
    const next = requestAnimationFrame(() => setCount(count + portion));
    return () => cancelAnimationFrame(next);
  }, [count, length]);
  return children.slice(0, count);
}
