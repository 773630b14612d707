import './masonry-grid.css';
import { Children, type ComponentProps, useLayoutEffect, useRef, useState } from 'react';

/** Between two cards, in pixels. */
const gap = 20;

/** A cell is as many rows high as its card has pixels. */
const observer = () =>
  new ResizeObserver((changes) => {
    for (const { target, contentRect } of changes)
      if (target.firstElementChild) (target as HTMLElement).style.gridRowEnd = `span ${Math.ceil(contentRect.height + gap)}`;
  });

/** Cards of different heights, in as many columns as there is room for, close below one another. */
export function DashboardMasonryGrid({ children, className = '', ...grid }: ComponentProps<'div'>) {
  const place = useRef<HTMLDivElement>(null);
  const [sizes] = useState(observer);
  // Cards also grow by themselves, once what they show has come.
  useLayoutEffect(() => {
    for (const cell of place.current!.children) sizes.observe(cell);
    return () => sizes.disconnect();
  });
  return (
    <div {...grid} ref={place} className={`retirement-masonry ${className}`}>
      {Children.toArray(children).map((card, at) => (
        <div key={at}>{card}</div>
      ))}
    </div>
  );
}
