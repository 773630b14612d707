import { useLayoutEffect, useRef, useState } from 'react';

/** How much room a drawing has: the library draws to the pixel. */
export function useDrawingWidth() {
  const place = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(0);
  useLayoutEffect(() => {
    const measure = () => setWidth(place.current!.clientWidth);
    const observer = new ResizeObserver(measure);
    observer.observe(place.current!);
    measure();
    return () => observer.disconnect();
  }, []);
  return { place, width };
}
