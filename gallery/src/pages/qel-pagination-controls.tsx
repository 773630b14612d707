/*
 * Shows the controls for pages, without and with a choice of page sizes.
 */
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { PaginationService } from '@vandrel/framework/paging';
import type { Page } from '../page';

/**
 * Fills a service with the numbers from 0 to `count` − 1. With 240 of them and a size of 10 there
 * are 24 pages.
 */
function pager(count: number) {
  const list = new PaginationService<number>(10);
  list.setCollection(Array.from({ length: count }, (_, index) => index));
  return list;
}

export const page: Page = {
  states: {
    Pages: () => <QelPaginationControls pager={pager(240)} />,
    'With a choice of sizes': () => (
      <QelPaginationControls pager={pager(240)} pageSizes={[10, 25, 50]} />
    ),
  },
};
