import './pagination-controls.css';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { ZrtPager } from '@vandrel/zarnet/react/pager';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { Phrase } from '../messages/phrase';
import { type KitProps, outerProps } from './kit-props';

/** The current page of a list, and how to change it. Page numbers start at 1. */
export interface Pager {
  page: number;
  pages: number;
  pageSize?: number;
  turnTo(page: number): void;
  /** Changes the page size. Only needed with `pageSizes`. */
  resize?(size: number): void;
}

export interface QelPaginationControlsProps extends Omit<KitProps, 'children'> {
  pager: Pager;
  /** The page sizes that users can choose from. Without it, they can't change the size. */
  pageSizes?: readonly number[];
  itemsPerPageLabel?: string;
}

export const QelPaginationControls = observer(function QelPaginationControls(
  props: QelPaginationControlsProps,
) {
  const { pager, pageSizes, itemsPerPageLabel = 'qel.core.pages.size', ...outer } = props;
  const id = useId();
  const autoIdOf = (part: string) => outer.autoId && `${outer.autoId}${part}`;
  const { page, pages, pageSize } = pager;
  const turn = (event: CustomEvent<number>) => {
    // The control must not change its page number itself. The list does that, sometimes only after
    // the service has responded.
    event.preventDefault();
    pager.turnTo(event.detail + 1);
  };
  return (
    <div {...outerProps('qel-pagination', outer)}>
      {pageSizes && (
        <div className="qel-page-size">
          <label htmlFor={id} {...autoIdProps(autoIdOf('Label'))}>
            <Phrase text={itemsPerPageLabel} />
          </label>
          <ZrtInputContainer>
            <select
              id={id}
              form=""
              {...autoIdProps(autoIdOf('DropDown'))}
              value={pageSize}
              onChange={({ target }) => pager.resize?.(Number(target.value))}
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
