import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { PaginationService } from '../paging/paging';
import { QelPaginationControls } from './pagination-controls';

const show = (view: React.ReactNode) => {
  draw(view);
};

test('The controls turn the pages of a local list and change its page size', async () => {
  const list = new PaginationService<number>(10);
  list.setCollection(Array.from({ length: 45 }, (_, index) => index));
  show(<QelPaginationControls pager={list} pageSizes={[10, 20]} />);
  await button('next page').click();
  await button('last page').click();
  expect(list.page).toBe(5);
  await page.getByLabelText('Per page').selectOptions('20');
  await expect.element(page.getByRole('status')).toHaveTextContent('Page 1 of 3');
  expect(list.page).toBe(1);
  expect(list.pageSize).toBe(20);
});

test('The controls ask an external pager to turn the page, and show its current page', async () => {
  const calls: number[] = [];
  const pager = {
    page: 3,
    pages: 12,
    turnTo: (number: number) => calls.push(number),
  };
  show(<QelPaginationControls pager={pager} />);
  await button('next page').click();
  await button('previous page').click();
  await button('first page').click();
  await page.getByLabelText('current page').fill('9');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => calls).toEqual([4, 2, 1, 9]);
  await expect.element(page.getByRole('status')).toHaveTextContent('Page 3 of 12');
});
