import { expect, test, vi } from 'vitest';
import { PaginationService } from './paging';

const upTo = (count: number) => Array.from({ length: count }, (_, index) => index + 1);

test('The page number stays within the list, and only an actual change is reported', () => {
  const onPageChange = vi.fn();
  const list = new PaginationService<number>(10, { onPageChange });
  expect(list.page).toBe(1);
  expect(list.pages).toBe(1);
  expect(list.items).toEqual([]);
  list.setCollection(upTo(25));
  list.turnTo(list.page - 1);
  list.turnTo(list.page + 1);
  list.turnTo(9);
  expect(list.page).toBe(3);
  expect(list.pages).toBe(3);
  expect(list.items).toEqual(upTo(25).slice(20));
  list.turnTo(list.page + 1);
  list.turnTo(Number.NaN);
  expect(onPageChange.mock.calls).toEqual([
    [2, 1],
    [3, 2],
    [1, 3],
  ]);
});

test('A new list keeps the current page if it has that many', () => {
  const list = new PaginationService<number>(10);
  const pageOf = (count: number, page?: number) => {
    list.setCollection(upTo(count), page);
    return list.page;
  };
  expect(pageOf(50, 4)).toBe(4);
  expect(pageOf(45)).toBe(4);
  expect(pageOf(12)).toBe(2);
  expect(pageOf(50)).toBe(2);
  expect(pageOf(50, 1)).toBe(1);
  list.turnTo(5);
  list.pageSize = 25;
  expect(list.page).toBe(2);
  expect(list.items).toHaveLength(25);
});

test('A filter returns to the first page, and has its own number of pages', () => {
  const list = new PaginationService<number>(10);
  list.setCollection(upTo(50), 5);
  list.setFilter((item) => item % 4 === 0);
  expect(list.page).toBe(1);
  expect(list.pages).toBe(2);
  expect(list.matches).toHaveLength(12);
  expect(list.items[0]).toBe(4);
  list.setFilter();
  expect(list.page).toBe(1);
  expect(list.pages).toBe(5);
});
