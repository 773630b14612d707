import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { observer } from 'mobx-react-lite';
import {
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { usePdfText } from '../texts/texts';
import { followFingers, type Point } from './fingers';
import type { PageViewerController } from './page-viewer-controller';

/** Of a letter, as most are: until a page is drawn it keeps its place. */
const usualRatio = 11 / 8.5;

interface PaperProps {
  viewing: PageViewerController;
  /** Of a page at 100 %, in pixels. */
  width: number;
  label: string;
  autoId?: string;
}

/** The page on show. What is larger than its place scrolls within. */
export const PageCanvas = observer(function Paper({ viewing, width, label, autoId }: PaperProps) {
  const text = usePdfText();
  const box = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  const { state, page, count, zooming } = viewing;
  const { zoom, isStretched } = zooming;
  const [drawn, setDrawn] = useState<{ page: number; ratio: number }>();
  const words = useWords(viewing, drawn?.page);
  const keepAt = useSteadyZoom(box, zoom);

  useEffect(() => {
    if (state !== 'open' || isStretched) return;
    void viewing.draw(width).then((drawing) => {
      const shown = canvas.current;
      if (!drawing || !shown) return;
      // Drawn beside it and copied at once: nobody sees an empty page in between.
      Object.assign(shown, { width: drawing.canvas.width, height: drawing.canvas.height });
      shown.getContext('2d')!.drawImage(drawing.canvas, 0, 0);
      setDrawn({ page, ratio: drawing.ratio });
    });
  }, [viewing, state, page, zoom, isStretched, width]);

  useLayoutEffect(() => {
    // Whoever has read to the foot of a page goes on at the head of the next one.
    box.current!.scrollTo({ top: 0 });
    if (box.current!.getBoundingClientRect().top < 0)
      box.current!.scrollIntoView({ block: 'start' });
  }, [page]);

  useLayoutEffect(() => {
    let before = 100;
    return followFingers(box.current!, {
      onSwipe: (direction) => zooming.zoom <= 100 && viewing.turnTo(viewing.page + direction),
      onStretch(factor, middle) {
        if (!zooming.isStretched) before = zooming.zoom;
        keepAt(middle);
        zooming.stretchTo(before * factor);
      },
      onRelease: () => zooming.zoomTo(zooming.zoom),
      onDoubleTap(at) {
        keepAt(at);
        zooming.toggle(width);
      },
    });
  }, [viewing, zooming, keepAt, width]);

  const enlargeHere = ({ clientX: x, clientY: y }: MouseEvent) => {
    keepAt({ x, y });
    zooming.toggle(width);
  };
  /** Its scroll bars may be out of sight, and few mice scroll sideways. */
  const drag = ({ pointerType, buttons, movementX, movementY, currentTarget }: PointerEvent) => {
    if (zoom > 100 && pointerType === 'mouse' && buttons === 1)
      currentTarget.scrollBy(-movementX, -movementY);
  };
  const turn = ({ key, target, currentTarget }: KeyboardEvent) => {
    const direction = { ArrowLeft: -1, ArrowRight: 1 }[key];
    if (direction && zoom <= 100 && target === currentTarget) viewing.turnTo(page + direction);
  };
  const { ratio } = drawn ?? { ratio: usualRatio };
  return (
    // biome-ignore lint/a11y/useSemanticElements: it is no fieldset.
    <div
      ref={box}
      id={autoId && `${autoId}.documentViewerContainer`}
      className="pdf-paper"
      role="group"
      aria-label={count ? text('pdf.page', label, page, count) : label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and its keys turn the page.
      tabIndex={0}
      data-enlarged={zoom > 100 || undefined}
      style={{ width, height: Math.ceil(width * ratio) }}
      onDoubleClick={enlargeHere}
      onPointerMove={drag}
      onKeyDown={turn}
    >
      {!drawn && <QelSkeleton rows={12} />}
      <canvas
        ref={canvas}
        id={autoId && `${autoId}.documentViewerCanvas`}
        data-vndlautoid={autoId && `${autoId}.canvas`}
        data-page={drawn?.page}
        hidden={!drawn}
        style={{ width: (width * zoom) / 100, height: (width * ratio * zoom) / 100 }}
      />
      <div className="sr-only">{words}</div>
    </div>
  );
});

/** What can be read on the page, once it is drawn. */
function useWords(viewing: PageViewerController, page: number | undefined): string {
  const [words, setWords] = useState('');
  useEffect(() => {
    setWords('');
    if (page === undefined) return;
    let isWanted = true;
    void viewing.pageText().then((read) => isWanted && setWords(read));
    return () => {
      isWanted = false;
    };
  }, [viewing, page]);
  return words;
}

/**
 * What somebody looks at stays where it is while the page grows: the middle of what is in sight, or
 * what they point at. Whoever comes close at once is going to read, and begins at the upper left.
 */
function useSteadyZoom(
  box: React.RefObject<HTMLElement | null>,
  zoom: number,
): (at: Point) => void {
  const point = useRef<Point>(undefined);
  const former = useRef(zoom);
  useLayoutEffect(() => {
    const place = box.current!;
    const { left, right, top, bottom } = place.getBoundingClientRect();
    const growth = zoom / former.current;
    const begin = Math.max(top, 0);
    const middle = { x: (left + right) / 2, y: (begin + Math.min(bottom, innerHeight)) / 2 };
    const { x, y } = point.current ?? (growth < 2 ? middle : { x: left, y: begin });
    place.scrollTo({
      left: (place.scrollLeft + x - left) * growth - (x - left),
      top: (place.scrollTop + y - top) * growth - (y - top),
    });
    former.current = zoom;
    point.current = undefined;
  }, [box, zoom]);
  const [keepAt] = useState(() => (at: Point) => {
    point.current = at;
  });
  return keepAt;
}
