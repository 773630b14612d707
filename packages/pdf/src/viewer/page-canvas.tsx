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

/** The height of a US Letter page divided by its width. It is used until the page is drawn. */
const letterRatio = 11 / 8.5;

interface PageCanvasProps {
  viewing: PageViewerController;
  /** The width of the page at 100%, in pixels. */
  width: number;
  label: string;
  autoId?: string;
}

/** Shows the current page. An enlarged page can be scrolled. */
export const PageCanvas = observer(function PageCanvas({
  viewing,
  width,
  label,
  autoId,
}: PageCanvasProps) {
  const text = usePdfText();
  const box = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  const { state, page, count, zooming } = viewing;
  const { zoom, isStretched } = zooming;
  const [drawn, setDrawn] = useState<{ page: number; ratio: number }>();
  const pageText = usePageText(viewing, drawn?.page);
  const keepInPlace = useSteadyZoom(box, zoom);

  useEffect(() => {
    if (state !== 'open' || isStretched) return;
    void viewing.draw(width).then((drawing) => {
      const visibleCanvas = canvas.current;
      if (!drawing || !visibleCanvas) return;
      // Copies the finished drawing, so that the page is never empty in between.
      Object.assign(visibleCanvas, { width: drawing.canvas.width, height: drawing.canvas.height });
      visibleCanvas.getContext('2d')!.drawImage(drawing.canvas, 0, 0);
      setDrawn({ page, ratio: drawing.ratio });
    });
  }, [viewing, state, page, zoom, isStretched, width]);

  useLayoutEffect(() => {
    // A new page is shown from its top.
    box.current!.scrollTo({ top: 0 });
    if (box.current!.getBoundingClientRect().top < 0)
      box.current!.scrollIntoView({ block: 'start' });
  }, [page]);

  useLayoutEffect(() => {
    let zoomAtStart = 100;
    return followFingers(box.current!, {
      onSwipe: (direction) => zooming.zoom <= 100 && viewing.turnTo(viewing.page + direction),
      onStretch(factor, middle) {
        if (!zooming.isStretched) zoomAtStart = zooming.zoom;
        keepInPlace(middle);
        zooming.stretchTo(zoomAtStart * factor);
      },
      onRelease: () => zooming.zoomTo(zooming.zoom),
      onDoubleTap(point) {
        keepInPlace(point);
        zooming.toggle(width);
      },
    });
  }, [viewing, zooming, keepInPlace, width]);

  const toggleZoomAt = ({ clientX: x, clientY: y }: MouseEvent) => {
    keepInPlace({ x, y });
    zooming.toggle(width);
  };
  /**
   * Lets users move an enlarged page with the mouse. Its scroll bars may not be visible, and few
   * mice can scroll sideways.
   */
  const drag = ({ pointerType, buttons, movementX, movementY, currentTarget }: PointerEvent) => {
    if (zoom > 100 && pointerType === 'mouse' && buttons === 1)
      currentTarget.scrollBy(-movementX, -movementY);
  };
  const turnPage = ({ key, target, currentTarget }: KeyboardEvent) => {
    const direction = { ArrowLeft: -1, ArrowRight: 1 }[key];
    if (direction && zoom <= 100 && target === currentTarget) viewing.turnTo(page + direction);
  };
  const { ratio } = drawn ?? { ratio: letterRatio };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is only for form fields.
    <div
      ref={box}
      id={autoId && `${autoId}.documentViewerContainer`}
      className="pdf-paper"
      role="group"
      aria-label={count ? text('pdf.page', label, page, count) : label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: users scroll and turn pages with the keys.
      tabIndex={0}
      data-enlarged={zoom > 100 || undefined}
      style={{ width, height: Math.ceil(width * ratio) }}
      onDoubleClick={toggleZoomAt}
      onPointerMove={drag}
      onKeyDown={turnPage}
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
      <div className="sr-only">{pageText}</div>
    </div>
  );
});

/** Returns the text of the page for screen readers. It is empty until the page is drawn. */
function usePageText(viewing: PageViewerController, page: number | undefined): string {
  const [text, setText] = useState('');
  useEffect(() => {
    setText('');
    if (page === undefined) return;
    let isCurrent = true;
    void viewing.pageText().then((pageText) => {
      if (isCurrent) setText(pageText);
    });
    return () => {
      isCurrent = false;
    };
  }, [viewing, page]);
  return text;
}

/**
 * Keeps a point of the page in its place while the zoom changes. This is the point that was passed
 * to the returned function, or else the middle of the visible part. If the page at least doubles
 * without such a point, its upper left corner is shown, so that users can start to read.
 */
function useSteadyZoom(
  box: React.RefObject<HTMLElement | null>,
  zoom: number,
): (point: Point) => void {
  const chosenPoint = useRef<Point>(undefined);
  const formerZoom = useRef(zoom);
  useLayoutEffect(() => {
    const element = box.current!;
    const { left, right, top, bottom } = element.getBoundingClientRect();
    const growth = zoom / formerZoom.current;
    const visibleTop = Math.max(top, 0);
    const visibleBottom = Math.min(bottom, innerHeight);
    const middle = { x: (left + right) / 2, y: (visibleTop + visibleBottom) / 2 };
    const corner = { x: left, y: visibleTop };
    const { x, y } = chosenPoint.current ?? (growth < 2 ? middle : corner);
    element.scrollTo({
      left: (element.scrollLeft + x - left) * growth - (x - left),
      top: (element.scrollTop + y - top) * growth - (y - top),
    });
    formerZoom.current = zoom;
    chosenPoint.current = undefined;
  }, [box, zoom]);
  const [keepInPlace] = useState(() => (point: Point) => {
    chosenPoint.current = point;
  });
  return keepInPlace;
}
