import { type ReactNode, useEffect, useState } from 'react';

/** How many children are drawn at once. */
const portion = 8;

/**
 * Draws the first children immediately and the others frame by frame, so that users don't wait for
 * hundreds of them. A new `key` starts again.
 */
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
