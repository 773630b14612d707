import { startTransition, useLayoutEffect, useRef, useState } from 'react';

/** How much room a drawing has: the library draws to the pixel, and slowly. Whatever can be read or pressed comes before it. */
export function useDrawingWidth() {
  const place = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(0);
  useLayoutEffect(() => {
    const measure = () => startTransition(() => setWidth(place.current!.clientWidth));
    const observer = new ResizeObserver(measure);
    observer.observe(place.current!);
    measure();
    return () => observer.disconnect();
  }, []);
  return { place, width };
}
