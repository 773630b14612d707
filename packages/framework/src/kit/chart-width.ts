import { startTransition, useLayoutEffect, useRef, useState } from 'react';

/**
 * Returns a ref for the chart's container, and the container's width in pixels. The chart library
 * is slow, so a new width is applied as a transition, which lets more urgent updates go first.
 */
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
