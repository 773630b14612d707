import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';

/**
 * Returns whether the page is being printed. Lists that only render their visible rows then have to
 * render all of them, because users can't scroll on paper.
 */
export function usePrinting(): boolean {
  const [isPrinting, setIsPrinting] = useState(false);
  useEffect(() => {
    const follow = ({ type }: Event) => flushSync(() => setIsPrinting(type === 'beforeprint'));
    const listening = new AbortController();
    for (const event of ['beforeprint', 'afterprint'])
      addEventListener(event, follow, { signal: listening.signal });
    return () => listening.abort();
  }, []);
  return isPrinting;
}
