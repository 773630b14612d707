import { autorun, runInAction } from 'mobx';
import { expect, test, vi } from 'vitest';
import { PaginationService } from './paging';

test('Turning the page updates the view and scrolls to its top', () => {
  document.body.innerHTML = '<p id="top">Top</p><p style="margin-top: 3000px" id="foot">Foot</p>';
  const onPageChange = vi.fn();
  const events = new PaginationService<number>(2, { scrollTo: 'top', onPageChange });
  const pageChanges: string[] = [];
  const stop = autorun(() => pageChanges.push(`${events.items} of ${events.pages}`));
  events.setCollection([1, 2, 3, 4, 5]);
  document.getElementById('foot')!.scrollIntoView();
  const { turnTo } = events;
  turnTo(2);
  expect(window.scrollY).toBeLessThan(50);
  events.setCollection([1, 2]);
  runInAction(() => {
    events.pageSize = 1;
  });
  stop();
  expect(pageChanges).toEqual([' of 1', '1,2 of 3', '3,4 of 3', '1,2 of 1', '2 of 2']);
  expect(onPageChange).toHaveBeenCalledExactlyOnceWith(2, 1);
});
