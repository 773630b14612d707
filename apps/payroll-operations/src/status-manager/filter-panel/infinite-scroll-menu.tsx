import { useText } from '@vandrel/framework/locale';
import type { Pages } from '@vandrel/framework/pages';
import { QuonError } from '@vandrel/quon/react/error';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtItem } from '@vandrel/zarnet/react/item';
import { ZrtKeyboardNavigation } from '@vandrel/zarnet/react/keyboard-navigation';
import { ZrtKeyboardRovingTabindex } from '@vandrel/zarnet/react/keyboard-roving-tabindex';
import { debounce } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type SyntheticEvent, useEffect, useMemo, useRef } from 'react';
import { isSameValue } from '../criteria';
import type { ChoiceItem } from '../records';
import type { Key } from '../texts/en';

interface InfiniteScrollMenuProps {
  id: string;
  label: string;
  pages: Pages<ChoiceItem>;
  /** Choices that are already selected. They aren't offered again. */
  selected: readonly ChoiceItem[];
  onApply(item: ChoiceItem): void;
}

/** How long the page waits after the user has scrolled, in milliseconds. */
const scrollPause = 200;
/** The next page loads when the user has scrolled through this part of the list. */
const scrolledPart = 0.75;

/** Shows the results of a search. The next page loads when the user scrolls down. */
export const InfiniteScrollMenu = observer(function InfiniteScrollMenu(
  props: InfiniteScrollMenuProps,
) {
  const { id, label, pages, selected, onApply } = props;
  const text = useText<Key>();
  const box = useRef<HTMLDivElement>(null);
  const { rows, state, hasMore, error, more } = pages;
  const offeredItems = rows.filter(
    (item) =>
      !selected.some((one) => isSameValue(one.value, item.value) && one.label === item.label),
  );

  const loadMoreAfterScroll = useMemo(() => {
    const loadMore = () => {
      const { scrollTop = 0, scrollHeight = 0, clientHeight = 0 } = box.current ?? {};
      const isNearEnd = scrollTop >= scrolledPart * (scrollHeight - clientHeight);
      if (isNearEnd && pages.hasMore && pages.state === 'loaded') void pages.more();
    };
    return debounce(loadMore, scrollPause);
  }, [pages]);
  // If all results fit without scrolling, the next page loads at once.
  useEffect(() => {
    const { scrollHeight = 0, clientHeight = 0 } = box.current ?? {};
    if (state === 'loaded' && hasMore && scrollHeight <= clientHeight) void more();
  }, [state, hasMore, more]);
  useEffect(() => loadMoreAfterScroll.cancel, [loadMoreAfterScroll]);

  const choose = (item: ChoiceItem, event: SyntheticEvent) => {
    event.currentTarget.closest('zrt-autocomplete')!.open = false;
    onApply(item);
  };
  if (state === 'idle') return null;
  return (
    <div
      ref={box}
      className="psm-found"
      data-testid={`vandrel.payroll.statusManager.${id}.found`}
      onScroll={loadMoreAfterScroll}
    >
      <ZrtKeyboardNavigation hidden selector="zrt-item" />
      <ZrtKeyboardRovingTabindex hidden selector="zrt-item" />
      <div role="listbox" aria-label={label} hidden={offeredItems.length === 0}>
        {offeredItems.map((item) => (
          <ZrtItem
            key={`${item.value}${item.label}`}
            role="option"
            onClick={(event) => choose(item, event)}
            onKeyDown={(event) => {
              if (event.key === 'Enter') choose(item, event);
            }}
          >
            <strong slot="caption">{item.label}</strong>
          </ZrtItem>
        ))}
      </div>
      {state === 'loaded' && !hasMore && offeredItems.length === 0 && (
        <p className="psm-hint">{text('psm.noResults')}</p>
      )}
      {(state === 'loading' || state === 'failed') && (
        <QuonError data-variant="minimal" error={error}>
          <span slot="caption">{text('psm.loadMoreError')}</span>
          <ZrtButton slot="retry" data-variant="secondary" onClick={() => void more()}>
            {text('psm.retry')}
          </ZrtButton>
          <ZrtBusyIndicator busy={state === 'loading'}>
            <span slot="busy">operation in progress</span>
            <span slot="done">operation complete</span>
          </ZrtBusyIndicator>
        </QuonError>
      )}
    </div>
  );
});
