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
  /** A text key, or the text itself. */
  text: string;
  /** Shown beside the text, such as a status. */
  mark?: ReactNode;
  autoId?: string;
}

export interface QelTabsProps<Id extends string> extends KitProps {
  /** Tells screen readers what the tabs are about. A text key, or the text itself. */
  label: string;
  tabs: readonly QelTab<Id>[];
  value: Id | undefined;
  /**
   * Called when the user clicks another tab. The page has to change `value`, otherwise the current
   * tab stays open. If that would close a form, call `mayLeave` of the `FormManager` first.
   */
  onChange(id: NoInfer<Id>): void;
  /** Shown after the last tab, such as a button that adds one. */
  actions?: ReactNode;
}

/**
 * Returns the index of the tab to which a key moves the focus, or undefined if it is another key.
 */
function indexAfter(key: string, index: number, last: number): number | undefined {
  if (key === 'ArrowLeft') return index === 0 ? last : index - 1;
  if (key === 'ArrowRight') return index === last ? 0 : index + 1;
  if (key === 'Home') return 0;
  if (key === 'End') return last;
  return undefined;
}

const chosenIn = (bar: HTMLElement) => bar.querySelector<HTMLElement>('[aria-selected="true"]');

/** The width of the faded edges of the tab bar, in pixels. */
const fade = 48;
/** Scrolls the selected tab to the middle, unless it is already fully visible. */
function showChosen(bar: HTMLElement) {
  const chosen = chosenIn(bar)?.getBoundingClientRect();
  const { left, right } = bar.getBoundingClientRect();
  if (!chosen || (chosen.left >= left + fade && chosen.right <= right - fade)) return;
  bar.scrollLeft += (chosen.left + chosen.right - left - right) / 2;
}

/**
 * Tabs that show one of several views at a time. The children are the content of the selected tab.
 */
export function QelTabs<Id extends string>({
  label,
  tabs,
  value,
  onChange,
  actions,
  children,
  ...outer
}: QelTabsProps<Id>) {
  const text = useText();
  const id = useId();
  const list = useRef<HTMLDivElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  /** The only tab that the Tab key leads to. The arrow keys lead to the others. */
  const focusableId = tabs.some((tab) => tab.id === value) ? value : tabs[0]?.id;
  // On a phone, not all tabs may fit. The selected one is kept in view, even if other code has
  // selected it or the tabs before it become wider.
  useLayoutEffect(() => {
    const bar = list.current!;
    const sizes = new ResizeObserver(() => showChosen(bar));
    for (const element of [bar, ...bar.children]) sizes.observe(element);
    return () => sizes.disconnect();
  }, [value, tabs.length]);
  // If the focus was in content that is now hidden, it moves to the selected tab.
  useLayoutEffect(() => {
    const focused = document.activeElement;
    if (focused && panel.current!.contains(focused) && !isDOMLocated(focused))
      chosenIn(list.current!)?.focus({ preventScroll: true });
  }, [value, tabs.length]);
  const move = (event: KeyboardEvent) => {
    const buttons = [...list.current!.querySelectorAll<HTMLElement>('[role=tab]')];
    const index = buttons.indexOf(document.activeElement as HTMLElement);
    if (index < 0) return;
    const nextIndex = indexAfter(event.key, index, buttons.length - 1);
    if (nextIndex === undefined) return;
    event.preventDefault();
    buttons[nextIndex]!.focus();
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
              tabIndex={tab.id === focusableId ? 0 : -1}
              onClick={() => tab.id !== value && onChange(tab.id)}
            >
              <Phrase text={tab.text} />
              {tab.mark}
            </button>
          ))}
        </div>
        {actions}
      </div>
      <div
        ref={panel}
        role="tabpanel"
        id={`${id}-panel`}
        aria-labelledby={focusableId && `${id}-${focusableId}`}
        className="qel-tab-panel"
      >
        {children}
      </div>
    </div>
  );
}
