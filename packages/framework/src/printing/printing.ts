import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';

/** Paper has nothing to scroll to: what draws only what is in sight draws all of it before the browser takes the page. */
export function usePrinting(): boolean {
  const [isPrinting, setIsPrinting] = useState(false);
  useEffect(() => {
    const follow = ({ type }: Event) => flushSync(() => setIsPrinting(type === 'beforeprint'));
    const events = ['beforeprint', 'afterprint'];
    for (const event of events) addEventListener(event, follow);
    return () => {
      for (const event of events) removeEventListener(event, follow);
    };
  }, []);
  return isPrinting;
}
