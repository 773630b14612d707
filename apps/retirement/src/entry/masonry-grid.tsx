import './masonry-grid.css';
import { Children, type ComponentProps, useLayoutEffect, useRef, useState } from 'react';

/** The space between two cards, in pixels. */
const gap = 20;

/** Each grid row is one pixel high. So a cell spans as many rows as its card has pixels. */
const createHeightObserver = () =>
  new ResizeObserver((changes) => {
    for (const { target, contentRect } of changes) {
      // An empty cell takes no space.
      if (!target.firstElementChild) continue;
      const rows = Math.ceil(contentRect.height + gap);
      (target as HTMLElement).style.gridRowEnd = `span ${rows}`;
    }
  });

/**
 * Places cards of different heights in columns without gaps. The number of columns depends on the
 * width.
 */
export function DashboardMasonryGrid({ children, className = '', ...grid }: ComponentProps<'div'>) {
  const place = useRef<HTMLDivElement>(null);
  const [heightObserver] = useState(createHeightObserver);
  // A card can also grow later, when its data is loaded.
  useLayoutEffect(() => {
    for (const cell of place.current!.children) heightObserver.observe(cell);
    return () => heightObserver.disconnect();
  });
  return (
    <div {...grid} ref={place} className={`retirement-masonry ${className}`}>
      {Children.toArray(children).map((card, index) => (
        <div key={index}>{card}</div>
      ))}
    </div>
  );
}
