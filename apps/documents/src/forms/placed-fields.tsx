import { useText } from '@vandrel/framework/locale';
import { scrollerOf } from '@vandrel/framework/scroller';
import { fieldKinds } from '@vandrel/pdf/fields';
import { possiblyScroll } from '@vandrel/zarnet/edge-scroll';
import { followPointer, type Point } from '@vandrel/zarnet/pointer-gesture';
import { observer } from 'mobx-react-lite';
import {
  type KeyboardEvent,
  type MouseEvent,
  memo,
  type TouchEvent,
  useLayoutEffect,
  useRef,
} from 'react';
import type { Key } from '../texts/en';
import { type Editor, type EditorField, isFaulty } from './editor';
import { kindNameOf, minFieldSize } from './new-fields';
import type { Layout } from './sheets';

/**
 * How long a finger has to stay on a field before it can drag the field, in milliseconds. A shorter
 * touch scrolls the page.
 */
const touchDelay = 200;
const scrollPause = 80;
/** In the file's own unit. */
const smallStep = 1;
const largeStep = 10;
const arrowDirections: Record<string, Point> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};

interface LayerProps {
  editor: Editor;
  layout: Layout;
}

/**
 * Shows all fields in one layer above the pages. A field that is dragged to another page stays the
 * same element, so it keeps its focus.
 */
export const PlacedFields = observer(function PlacedFields({ editor, layout }: LayerProps) {
  const text = useText<Key>();
  // Drop-down lists and radio buttons from other software are shown, but can't be edited.
  const fixed = editor.source.form.fields.flatMap(({ kind, name, label = name, places }) =>
    kind === 'choice' ? places.map(({ id, box }) => ({ id, label, ...layout.placeOf(box) })) : [],
  );
  return (
    <ul className="forms-layer" aria-label={text('documents.editor.onPages')}>
      {fixed.map(({ id, label, x, y, width, height }) => (
        <li key={id} className="forms-fixed" style={{ left: x, top: y, width, height }}>
          {label}
        </li>
      ))}
      {editor.placedFields.map((field) => (
        <PlacedField
          key={field.id}
          field={field}
          isSelected={field.id === editor.selectedId}
          editor={editor}
          layout={layout}
        />
      ))}
    </ul>
  );
});

interface PlacedFieldProps extends LayerProps {
  field: EditorField;
  isSelected: boolean;
}

const PlacedField = memo(function PlacedField({
  field,
  isSelected,
  editor,
  layout,
}: PlacedFieldProps) {
  const text = useText<Key>();
  const button = useRef<HTMLButtonElement>(null);
  const gesture = useRef<AbortController>(undefined);
  const { id, box, data } = field;
  const { x, y, width, height } = layout.placeOf(box);
  useLayoutEffect(() => () => gesture.current?.abort(), []);
  useLayoutEffect(() => {
    // Focuses a field that was just added, or that was selected because another one was deleted.
    if (isSelected && !document.activeElement?.closest('.forms-side'))
      button.current!.focus({ preventScroll: true });
    if (isSelected) button.current!.scrollIntoView({ block: 'nearest' });
  }, [isSelected]);

  const startDrag = ({ nativeEvent }: MouseEvent | TouchEvent) => {
    if ('button' in nativeEvent && nativeEvent.button !== 0) return;
    gesture.current?.abort();
    const dragging = new AbortController();
    gesture.current = dragging;
    const { signal } = dragging;
    const element = button.current!;
    const layer = element.closest<HTMLElement>('.forms-layer')!;
    const scroller = scrollerOf(layer);
    /** The position in the layer where the drag has started. */
    let start: Point = { x: 0, y: 0 };
    /** The current position on the screen. */
    let pointer = start;
    /**
     * False until the pointer has moved far enough. Until then the field is only selected, and the
     * pages may scroll below the pointer.
     */
    let isDragged = false;
    const positionInLayer = (point: Point): Point => {
      const { left, top } = layer.getBoundingClientRect();
      return { x: point.x - left, y: point.y - top };
    };
    const distance = (): Point => {
      const current = positionInLayer(pointer);
      return { x: current.x - start.x, y: current.y - start.y };
    };
    // Moves the element directly, as rendering all fields for each movement would be slow.
    const show = () => {
      const by = distance();
      element.style.translate = `${by.x}px ${by.y}px`;
    };
    const end = () => {
      dragging.abort();
      element.style.translate = '';
      delete element.dataset['held'];
    };
    followPointer(nativeEvent, {
      signal,
      touchDelay,
      grab: (point) => {
        pointer = point;
        start = positionInLayer(point);
        element.dataset['held'] = '';
        const scrolling = setInterval(() => {
          if (!isDragged) return;
          possiblyScroll(pointer.x, pointer.y, [scroller]);
          show();
        }, scrollPause);
        signal.addEventListener('abort', () => clearInterval(scrolling));
      },
      move: (point) => {
        pointer = point;
        isDragged = true;
        show();
      },
      release: () => {
        const by = distance();
        end();
        editor.select(id);
        if (!isDragged || (by.x === 0 && by.y === 0)) return;
        const place = { x: x + by.x, y: y + by.y, width, height };
        editor.move(id, layout.boxAt(place, box));
      },
      cancel: end,
    });
  };

  const moveToPage = (page: number) => {
    if (layout.sizes[page - 1]) editor.move(id, { ...box, page });
  };
  const moveBy = (x: number, y: number) => editor.move(id, { ...box, x: box.x + x, y: box.y + y });
  const resizeBy = (x: number, y: number) =>
    editor.move(id, {
      ...box,
      width: Math.max(minFieldSize, box.width + x),
      height: Math.max(minFieldSize, box.height + y),
    });
  const pressKey = (event: KeyboardEvent) => {
    const { key, altKey, shiftKey } = event;
    const direction = arrowDirections[key];
    if (key === 'Delete' || key === 'Backspace') void editor.remove(id);
    else if (key === 'PageDown') moveToPage(box.page + 1);
    else if (key === 'PageUp') moveToPage(box.page - 1);
    else if (direction) {
      const step = altKey ? smallStep : largeStep;
      const changeBy = shiftKey ? resizeBy : moveBy;
      changeBy(direction.x * step, direction.y * step);
    } else return;
    event.preventDefault();
  };
  return (
    <li>
      <button
        ref={button}
        type="button"
        className="forms-placed"
        data-kind={data.type}
        data-faulty={isFaulty(field) || undefined}
        aria-pressed={isSelected}
        aria-label={text(
          'documents.editor.place',
          data.name ?? '',
          text(kindNameOf(data)),
          box.page,
        )}
        style={{ left: x, top: y, width, height, color: data.hexColor }}
        onMouseDown={startDrag}
        onTouchStart={startDrag}
        onFocus={() => editor.select(id)}
        onClick={() => editor.select(id)}
        onKeyDown={pressKey}
      >
        {data.type === fieldKinds.button ? '' : data.name}
      </button>
    </li>
  );
});
