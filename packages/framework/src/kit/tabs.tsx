import './more-beside.css';
import './tabs.css';
import { isDOMLocated } from '@vandrel/zarnet/component-utils';
import { type KeyboardEvent, type ReactNode, useId, useLayoutEffect, useRef } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { useText } from '../locale/locale';
import { Phrase } from '../messages/phrase';
import { type KitProps, outerProps } from './kit-props';

export interface QelTab<Id extends string> {
  id: Id;
  /** A key or a ready text. */
  text: string;
  /** Beside it, such as a status. */
  mark?: ReactNode;
  autoId?: string;
}

export interface QelTabsProps<Id extends string> extends KitProps {
  /** What they have in common, for a screen reader: a key or a ready text. */
  label: string;
  tabs: readonly QelTab<Id>[];
  value: Id | undefined;
  /**
   * Somebody wants another one. Until `value` is that one, this one stays: where a form would go with it, ask first, with `mayLeave` of
   * the `FormManager`.
   */
  onChange(id: NoInfer<Id>): void;
  /** After the last one, such as a button that adds one. */
  actions?: ReactNode;
}

const steps: Record<string, (at: number, last: number) => number> = {
  ArrowLeft: (at, last) => (at === 0 ? last : at - 1),
  ArrowRight: (at, last) => (at === last ? 0 : at + 1),
  Home: () => 0,
  End: (_, last) => last,
};

const chosenIn = (bar: HTMLElement) => bar.querySelector<HTMLElement>('[aria-selected="true"]');

/** So far its ends fade, in pixels. */
const fade = 48;
/** In the middle, unless it is clearly in sight. */
function showChosen(bar: HTMLElement) {
  const chosen = chosenIn(bar)?.getBoundingClientRect();
  const { left, right } = bar.getBoundingClientRect();
  if (!chosen || (chosen.left >= left + fade && chosen.right <= right - fade)) return;
  bar.scrollLeft += (chosen.left + chosen.right - left - right) / 2;
}

/** Several views of one thing, one at a time. What is inside belongs to the chosen one. */
export function QelTabs<Id extends string>({ label, tabs, value, onChange, actions, children, ...outer }: QelTabsProps<Id>) {
  const text = useText();
  const id = useId();
  const list = useRef<HTMLDivElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  const stop = tabs.some((tab) => tab.id === value) ? value : tabs[0]?.id;
  // On a phone there may be no room for all: the chosen one is in sight, also when it was not chosen here, or others before it grow.
  useLayoutEffect(() => {
    const bar = list.current!;
    const sizes = new ResizeObserver(() => showChosen(bar));
    for (const element of [bar, ...bar.children]) sizes.observe(element);
    return () => sizes.disconnect();
  }, [value, tabs.length]);
  // Whoever has pressed something in a view that is hidden now goes on from here.
  useLayoutEffect(() => {
    const focused = document.activeElement;
    if (focused && panel.current!.contains(focused) && !isDOMLocated(focused)) chosenIn(list.current!)?.focus({ preventScroll: true });
  }, [value, tabs.length]);
  const move = (event: KeyboardEvent) => {
    const buttons = [...list.current!.querySelectorAll<HTMLElement>('[role=tab]')];
    const at = buttons.indexOf(document.activeElement as HTMLElement);
    const next = Object.hasOwn(steps, event.key) && at >= 0 ? steps[event.key]!(at, buttons.length - 1) : undefined;
    if (next === undefined) return;
    event.preventDefault();
    buttons[next]!.focus();
  };
  return (
    <div {...outerProps('qel-tabs', outer)}>
      <div className="qel-tab-bar">
        <div ref={list} role="tablist" aria-label={text(label)} onKeyDown={move}>
          {tabs.map((tab) => (
            <button
              key={tab.id}
              type="button"
              role="tab"
              id={`${id}-${tab.id}`}
              {...autoIdProps(tab.autoId)}
              aria-selected={tab.id === value}
              aria-controls={`${id}-panel`}
              tabIndex={tab.id === stop ? 0 : -1}
              onClick={() => tab.id !== value && onChange(tab.id)}
            >
              <Phrase text={tab.text} />
              {tab.mark}
            </button>
          ))}
        </div>
        {actions}
      </div>
      <div ref={panel} role="tabpanel" id={`${id}-panel`} aria-labelledby={stop && `${id}-${stop}`} className="qel-tab-panel">
        {children}
      </div>
    </div>
  );
}
