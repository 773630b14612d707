import { useEffect, useState } from 'react';

/** So many at once. */
const portion = 8;

/**
 * How many of them to draw by now: the first at once, the others frame by frame, so that nobody waits for hundreds. It begins anew for
 * something else.
 */
export function useGradually(total: number, of: unknown): number {
  const [drawn, setDrawn] = useState({ of, count: portion });
  const count = drawn.of === of ? drawn.count : portion;
  useEffect(() => {
    if (count >= total) return;
    const next = requestAnimationFrame(() => setDrawn({ of, count: count + portion }));
    return () => cancelAnimationFrame(next);
  }, [total, of, count]);
  return count;
}
