import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';

/** Paper has nothing to scroll to: what draws only what is in sight draws all of it before the browser takes the page. */
export function usePrinting(): boolean {
  const [isPrinting, setIsPrinting] = useState(false);
  useEffect(() => {
    const follow = ({ type }: Event) => flushSync(() => setIsPrinting(type === 'beforeprint'));
    const listening = new AbortController();
    for (const event of ['beforeprint', 'afterprint']) addEventListener(event, follow, { signal: listening.signal });
    return () => listening.abort();
  }, []);
  return isPrinting;
}
