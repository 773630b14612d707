import { useController } from '@vandrel/framework/controller';
import { Failure } from '@vandrel/framework/kit/failure';
import { scrollerOf } from '@vandrel/framework/scroller';
import type { PageLink } from '@vandrel/pdf/pages';
import { followFingers, ZoomButtons, ZoomController } from '@vandrel/pdf/viewer';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { openAddress } from '../actions/links';
import { Layout, Sheets, type Size } from './sheets';

/** The smallest scale at which a page is readable, in pixels per unit of the file. */
const readableScale = 0.85;

interface SheetsViewProps {
  file: Uint8Array;
  sizes: readonly Size[];
  /** Called with the page in the middle of the screen. */
  onPageChange?(page: number): void;
  onZoomChange?(zoom: number, former: number): void;
  /** True if the pages start at a readable size on phones. */
  isToRead?: boolean;
  /**
   * Renders one layer above all pages, so that an element can be dragged from one page to another.
   */
  children(layout: Layout): ReactNode;
}

/** Shows all pages of a form without its fields. `children` renders the content above them. */
export const SheetsView = observer(function SheetsView({
  file,
  sizes,
  onPageChange,
  onZoomChange,
  isToRead,
  children,
}: SheetsViewProps) {
  const sheets = useController(() => new Sheets(file));
  const [zooming] = useState(() => new ZoomController(onZoomChange));
  const { zoom, isStretched } = zooming;
  const place = useRef<HTMLDivElement>(null);
  const [room, setRoom] = useState(0);
  const width = Math.round((room * zoom) / 100);
  const layout = useMemo(() => (width ? new Layout(sizes, width) : undefined), [sizes, width]);

  useLayoutEffect(() => {
    const measure = () => setRoom((former) => Math.floor(place.current!.clientWidth) || former);
    measure();
    const scale = place.current!.clientWidth / sizes[0]!.width;
    if (isToRead && scale > 0 && scale < readableScale)
      zooming.begin((100 * readableScale) / scale);
    const observer = new ResizeObserver(measure);
    observer.observe(place.current!);
    return () => observer.disconnect();
  }, [sizes, isToRead, zooming]);
  useLayoutEffect(
    () => (isStretched ? undefined : sheets.resize(width)),
    [sheets, width, isStretched],
  );
  useZoomByFingers(place, zooming);

  useLayoutEffect(() => {
    if (!layout) return undefined;
    const pageOf = ({ target }: IntersectionObserverEntry) =>
      Number((target as HTMLElement).dataset['page']);
    const near = new IntersectionObserver(
      (entries) => {
        for (const entry of entries) {
          const canvas = entry.target.querySelector('canvas')!;
          sheets.show(pageOf(entry), entry.isIntersecting ? canvas : undefined);
        }
      },
      { rootMargin: '100% 0px' },
    );
    const middle = new IntersectionObserver(
      (entries) => {
        for (const entry of entries) if (entry.isIntersecting) onPageChange?.(pageOf(entry));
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
  }, [sheets, layout, onPageChange]);

  return (
    <>
      {sheets.state === 'failed' && (
        <Failure
          header="documents.forms.pagesFailed"
          error={sheets.error}
          action={{ text: 'qel.core.label.retry', run: sheets.open }}
        />
      )}
      <div className="forms-paper">
        <ZoomButtons zooming={zooming} />
        {/* When enlarged, the pages are wider than this element, and the arrow keys scroll them. */}
        <div ref={place} className="forms-scroller" tabIndex={zoom > 100 ? 0 : undefined}>
          <div
            className="forms-sheets"
            style={{ width: layout?.width, height: layout?.height }}
            aria-busy={sheets.state === 'opening'}
          >
            {layout && (
              <>
                {sizes.map((_, index) => (
                  <div
                    key={index}
                    data-page={index + 1}
                    className="forms-sheet"
                    style={{ top: layout.topOf(index + 1), height: layout.heightOf(index + 1) }}
                  >
                    <canvas />
                    <div className="sr-only">{sheets.words.get(index + 1)}</div>
                    {sheets.links.get(index + 1)?.map((link, number) => (
                      <Link key={number} link={link} scale={layout.scaleOf(index + 1)} />
                    ))}
                  </div>
                ))}
                {children(layout)}
              </>
            )}
          </div>
        </div>
      </div>
    </>
  );
});

function Link({
  link: { address, x, y, width, height },
  scale,
}: {
  link: PageLink;
  scale: number;
}) {
  return (
    <a
      href={address}
      target="_blank"
      rel="noreferrer"
      className="forms-outside"
      title={address}
      style={{ left: x * scale, top: y * scale, width: width * scale, height: height * scale }}
      onClick={(event) => {
        event.preventDefault();
        void openAddress(address);
      }}
    >
      <span className="sr-only">{address}</span>
    </a>
  );
}

/**
 * Zooms with two fingers. The scroll position is adapted, so that the user still sees the same part
 * of the page.
 */
function useZoomByFingers(
  place: React.RefObject<HTMLElement | null>,
  zooming: ZoomController,
): void {
  const { zoom } = zooming;
  const former = useRef(zoom);
  useLayoutEffect(() => {
    const box = place.current!;
    const growth = zoom / former.current;
    former.current = zoom;
    if (growth === 1) return;
    const hiddenHeight = Math.max(0, -box.getBoundingClientRect().top);
    box.scrollLeft *= growth;
    scrollerOf(box).scrollBy(0, hiddenHeight * (growth - 1));
  }, [place, zoom]);
  useLayoutEffect(() => {
    let before = 100;
    return followFingers(place.current!, {
      onSwipe: () => undefined,
      onStretch(factor) {
        if (!zooming.isStretched) before = zooming.zoom;
        zooming.stretchTo(before * factor);
      },
      onRelease: () => zooming.zoomTo(zooming.zoom),
      onDoubleTap: () => zooming.zoomTo(zooming.zoom === 100 ? 200 : 100),
    });
  }, [place, zooming]);
}
