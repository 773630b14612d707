import { observable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useId, useState } from 'react';
import { ErrorHandler } from '../error-displays/error-displays';
import { inject } from '../injector/injector';
import type { Pages } from '../pages/pages';
import { type Option, Selector, type SelectorProps } from './selector';
import type { SelectorSearch } from './selector-search';

export type SelectorEvent = 'open' | 'search' | 'more' | 'expand';

export interface QelProgressiveSelectorProps
  extends Omit<SelectorProps, 'options' | 'loading' | 'errorDisplayId' | 'onOpen'> {
  pages: Pages<Option>;
  /** Replaces the rows of `pages`, for example to remove or add some. */
  options?: readonly Option[];
  /** False if the service can't search the list. */
  canSearch?: boolean;
  childPagesOf?(option: Option): Pages<Option>;
  renderItem?(option: Option): ReactNode;
  /** For analytics. Called when the user opens the selector, searches, or loads more. */
  onUse?(step: SelectorEvent): void;
}

/**
 * Lets the user choose from a long list. The service returns the list page by page, and does the
 * search:
 *
 *     const jobs = useController(() => new Pages(({ page, search }) => service.jobs(page, search)));
 *     <QelProgressiveSelector header="jobs.choose" pages={jobs} value={value} onApply={setValue} />
 */
export const QelProgressiveSelector = observer(function QelProgressiveSelector(
  props: QelProgressiveSelectorProps,
) {
  const { pages, options = pages.rows, canSearch = true, childPagesOf, onUse, ...selector } = props;
  const errorDisplayId = useId();
  const [branches] = useState(() =>
    observable.map<Option['id'], Pages<Option>>([], { deep: false }),
  );
  const isLoading = pages.state === 'loading';

  /** Hides the error of the last request. A new search makes it irrelevant. */
  const forgetFailure = () => inject(ErrorHandler).hideErrorComponent(errorDisplayId);
  const load = async (from: Pages<Option>, coming: Promise<void>) => {
    forgetFailure();
    await coming;
    if (from.state === 'failed') inject(ErrorHandler).displays.show(errorDisplayId, from.error);
    return from.state === 'loaded';
  };
  /** Options that are already loaded aren't loaded again. */
  const open = () => (pages.state === 'loaded' ? undefined : load(pages, pages.more()));
  const expand = async (option: Option) => {
    onUse?.('expand');
    const branch = branches.get(option.id) ?? childPagesOf!(option);
    branches.set(option.id, branch);
    await load(branch, branch.more());
    if (branch.state === 'failed') throw branch.error;
  };
  const withLoadedChildren = (parents: readonly Option[]): readonly Option[] =>
    parents.map((option) => {
      const branch = branches.get(option.id);
      if (!branch || branch.isNew) return option;
      return { ...option, children: withLoadedChildren(branch.rows), showLoadMore: branch.hasMore };
    });
  const search: SelectorSearch = {
    searching: isLoading && pages.search !== '',
    onSearch(text) {
      onUse?.('search');
      return load(pages, pages.find(text));
    },
    onClear() {
      forgetFailure();
      void pages.find('');
      void open();
    },
  };
  return (
    <Selector
      {...selector}
      options={branches.size > 0 ? withLoadedChildren(options) : options}
      loading={isLoading}
      hasMore={pages.hasMore}
      errorDisplayId={errorDisplayId}
      search={canSearch ? search : undefined}
      textOf={({ displayName = '' }) => displayName}
      onOpen={() => {
        onUse?.('open');
        void open();
      }}
      onLoadMore={() => {
        onUse?.('more');
        void load(pages, pages.more());
      }}
      onExpand={expand}
    />
  );
});
