import './pagination-controls.css';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { ZrtPager } from '@vandrel/zarnet/react/pager';
import { runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { idProps } from '../auto-id/auto-id';
import { Phrase } from '../messages/phrase';
import { PaginationService } from '../paging/paging';
import { type KitProps, outerProps } from './kit-props';

/** A list whose pages the server turns. They count from 1. */
export interface Pager {
  page: number;
  pages: number;
  pageSize?: number;
  nextPageFunc(): void;
  prevPageFunc(): void;
  gotoPageFunc(page: number): void;
  onSelectItemsPerPageFunc(size: number): void;
}

export interface QelPaginationControlsProps extends Omit<KitProps, 'children'> {
  pager: PaginationService | Pager;
  /** What may be chosen; without it the size stays as it is. */
  pageSizes?: readonly number[];
  itemsPerPageLabel?: string;
}

export const QelPaginationControls = observer(function QelPaginationControls(props: QelPaginationControlsProps) {
  const { pager: given, pageSizes, itemsPerPageLabel = 'qel.core.pages.size', ...outer } = props;
  const id = useId();
  const autoIdOf = (part: string) => outer.autoId && `${outer.autoId}${part}`;
  const pager = given instanceof PaginationService ? localPager(given) : given;
  const { page, pages, pageSize } = pager;
  const turn = (event: CustomEvent<number>) => {
    // The list says where it is, perhaps only after its server has answered.
    event.preventDefault();
    const next = event.detail + 1;
    if (next === page + 1) pager.nextPageFunc();
    else if (next === page - 1) pager.prevPageFunc();
    else pager.gotoPageFunc(next);
  };
  return (
    <div {...outerProps('qel-pagination', outer)}>
      {pageSizes && (
        <div className="qel-page-size">
          <label htmlFor={id} {...idProps(autoIdOf('Label'))}>
            <Phrase text={itemsPerPageLabel} />
          </label>
          <ZrtInputContainer>
            <select
              id={id}
              form=""
              {...idProps(autoIdOf('DropDown'))}
              value={pageSize}
              onChange={({ target }) => pager.onSelectItemsPerPageFunc(Number(target.value))}
            >
              {pageSizes.map((size) => (
                <option key={size}>{size}</option>
              ))}
            </select>
          </ZrtInputContainer>
        </div>
      )}
      <ZrtPager index={page - 1} pages={pages} onZrtEventPagerPageChange={turn} />
    </div>
  );
});

const localPager = (list: PaginationService): Pager => ({
  page: list.page,
  pages: list.endIndex,
  pageSize: list.pageSize,
  nextPageFunc: list.nextPage,
  prevPageFunc: list.previousPage,
  gotoPageFunc: list.goToPage,
  onSelectItemsPerPageFunc(size) {
    runInAction(() => {
      list.pageSize = size;
      list.goToPage(1);
    });
  },
});
