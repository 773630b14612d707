import { IconButton } from '@vandrel/framework/kit/icon-button';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDndBehavior } from '@vandrel/zarnet/react/dnd-behavior';
import { useEffect, useEffectEvent, useId, useRef } from 'react';

interface OrderedListProps {
  /** Says what is put in order here. */
  label: string;
  items: readonly { id: string; name: string }[];
  removeLabel(name: string): string;
  onChange(ids: string[]): void;
}

/** What somebody has picked, in the order that they drag it into: by mouse, by touch or by key. */
export function OrderedList({ label, items, removeLabel, onChange }: OrderedListProps) {
  const list = useRef<HTMLUListElement>(null);
  const id = useId();
  const others = (gone: string) => items.map((item) => item.id).filter((one) => one !== gone);
  const drop = useEffectEvent((event: HTMLElementEventMap['zrtEventDrop']) => {
    event.preventDefault();
    const { dragElement, index = 0 } = event.detail;
    const moved = dragElement.dataset['item']!;
    onChange(others(moved).toSpliced(index, 0, moved));
  });
  useEffect(() => {
    const { current } = list;
    const place = (event: HTMLElementEventMap['zrtEventDrop']) => drop(event);
    current!.addEventListener('zrtEventDrop', place);
    return () => current!.removeEventListener('zrtEventDrop', place);
  }, []);
  const remove = (gone: string) => {
    // The button that was pressed goes.
    list.current?.focus();
    onChange(others(gone));
  };
  return (
    <ul ref={list} id={id} tabIndex={-1} className="payroll-order" aria-label={label} aria-dropeffect="move" data-name={label}>
      {items.map((item) => (
        <li key={item.id} id={`${id}-${item.id}`} data-item={item.id} data-name={item.name}>
          <ZrtButton data-variant="compact-nobg" aria-controls={`${id}-${item.id}`}>
            <ZrtDndBehavior dropTargets={id} />
          </ZrtButton>
          <span>{item.name}</span>
          <IconButton icon="cross-close" label={removeLabel(item.name)} onClick={() => remove(item.id)} />
        </li>
      ))}
    </ul>
  );
}
