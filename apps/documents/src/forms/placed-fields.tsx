import { useText } from '@vandrel/framework/locale';
import { scrollerOf } from '@vandrel/framework/scroller';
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
const arrows: Record<string, readonly [x: number, y: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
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
        <OnPage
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

interface OnPageProps extends LayerProps {
  field: EditorField;
  isSelected: boolean;
}

const OnPage = memo(function OnPage({ field, isSelected, editor, layout }: OnPageProps) {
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

  const grab = ({ nativeEvent }: MouseEvent | TouchEvent) => {
    if ('button' in nativeEvent && nativeEvent.button !== 0) return;
    gesture.current?.abort();
    const pulling = new AbortController();
    gesture.current = pulling;
    const { signal } = pulling;
    const element = button.current!;
    const layer = element.closest<HTMLElement>('.forms-layer')!;
    const scroller = scrollerOf(layer);
    let start: Point = { x: 0, y: 0 };
    let at = start;
    /**
     * False until the pointer has moved far enough. Until then the field is only selected, and the
     * pages may scroll below the pointer.
     */
    let isPulled = false;
    const within = (point: Point): Point => {
      const { left, top } = layer.getBoundingClientRect();
      return { x: point.x - left, y: point.y - top };
    };
    const moved = () => {
      const point = within(at);
      return { x: point.x - start.x, y: point.y - start.y };
    };
    // Moves the element directly, as rendering all fields for each movement would be slow.
    const show = () => {
      const by = moved();
      element.style.translate = `${by.x}px ${by.y}px`;
    };
    const end = () => {
      pulling.abort();
      element.style.translate = '';
      delete element.dataset['held'];
    };
    followPointer(nativeEvent, {
      signal,
      touchDelay,
      grab: (point) => {
        at = point;
        start = within(point);
        element.dataset['held'] = '';
        const scrolling = setInterval(() => {
          if (!isPulled) return;
          possiblyScroll(at.x, at.y, [scroller]);
          show();
        }, scrollPause);
        signal.addEventListener('abort', () => clearInterval(scrolling));
      },
      move: (point) => {
        at = point;
        isPulled = true;
        show();
      },
      release: () => {
        const by = moved();
        end();
        editor.select(id);
        if (isPulled && (by.x || by.y))
          editor.move(id, layout.boxAt({ x: x + by.x, y: y + by.y, width, height }, box));
      },
      cancel: end,
    });
  };

  const press = (event: KeyboardEvent) => {
    const [across, down] = arrows[event.key] ?? [0, 0];
    if (event.key === 'Delete' || event.key === 'Backspace') void editor.remove(id);
    else if (event.key === 'PageDown' || event.key === 'PageUp') {
      const page = box.page + (event.key === 'PageDown' ? 1 : -1);
      if (layout.sizes[page - 1]) editor.move(id, { ...box, page });
    } else if (across || down) {
      const step = event.altKey ? smallStep : largeStep;
      const isSized = event.shiftKey;
      const changed = isSized
        ? {
            width: Math.max(minFieldSize, box.width + across * step),
            height: Math.max(minFieldSize, box.height + down * step),
          }
        : { x: box.x + across * step, y: box.y + down * step };
      editor.move(id, { ...box, ...changed });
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
        onMouseDown={grab}
        onTouchStart={grab}
        onFocus={() => editor.select(id)}
        onClick={() => editor.select(id)}
        onKeyDown={press}
      >
        {data.type === 'Btn' ? '' : data.name}
      </button>
    </li>
  );
});
