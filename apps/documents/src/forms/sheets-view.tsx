import { useController } from '@vandrel/framework/controller';
import { Failure } from '@vandrel/framework/kit/failure';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { Layout, Sheets, type Size } from './sheets';

interface SheetsViewProps {
  file: Uint8Array;
  sizes: readonly Size[];
  /** Tells which page is in the middle. */
  onPage?(page: number): void;
  /** One layer over all pages: what is dragged from one to the next stays the same element. */
  children(layout: Layout): ReactNode;
}

/** All pages of a form without its fields, and what stands on them instead. */
export const SheetsView = observer(function SheetsView({ file, sizes, onPage, children }: SheetsViewProps) {
  const sheets = useController(() => new Sheets(file));
  const place = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(0);
  const layout = useMemo(() => (width ? new Layout(sizes, width) : undefined), [sizes, width]);

  useLayoutEffect(() => {
    const measure = () => setWidth((former) => Math.floor(place.current!.clientWidth) || former);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(place.current!);
    return () => observer.disconnect();
  }, []);
  useLayoutEffect(() => sheets.resize(width), [sheets, width]);

  useLayoutEffect(() => {
    if (!layout) return undefined;
    const pageOf = ({ target }: IntersectionObserverEntry) => Number((target as HTMLElement).dataset['page']);
    const near = new IntersectionObserver(
      (entries) => {
        for (const entry of entries) sheets.show(pageOf(entry), entry.isIntersecting ? entry.target.querySelector('canvas')! : undefined);
      },
      { rootMargin: '100% 0px' },
    );
    const middle = new IntersectionObserver(
      (entries) => {
        for (const entry of entries) if (entry.isIntersecting) onPage?.(pageOf(entry));
      },
      { rootMargin: '-50% 0px' },
    );
    for (const sheet of place.current!.querySelectorAll('[data-page]')) {
      near.observe(sheet);
      middle.observe(sheet);
    }
    return () => {
      near.disconnect();
      middle.disconnect();
    };
  }, [sheets, layout, onPage]);

  return (
    <>
      {sheets.state === 'failed' && (
        <Failure header="documents.forms.pagesFailed" error={sheets.error} action={{ text: 'qel.core.label.retry', run: sheets.open }} />
      )}
      <div ref={place} className="forms-sheets" style={{ height: layout?.height }} aria-busy={sheets.state === 'opening'}>
        {layout && (
          <>
            {sizes.map((_, at) => (
              <div
                key={at}
                data-page={at + 1}
                className="forms-sheet"
                style={{ top: layout.topOf(at + 1), height: layout.heightOf(at + 1) }}
              >
                <canvas />
                <div className="sr-only">{sheets.words.get(at + 1)}</div>
              </div>
            ))}
            {children(layout)}
          </>
        )}
      </div>
    </>
  );
});
