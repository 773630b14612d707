import { Filters, loadedOptionsFilter } from '@vandrel/framework/filters';
import type { List } from '@vandrel/framework/list';
import { expect, test } from 'vitest';
import { figuresOf } from './list-figures';

test('The active filters of a list are reported by filter and value, in alphabetical order', () => {
  const filters = new Filters({
    fileExtension: loadedOptionsFilter(async () => []),
    category: loadedOptionsFilter(async () => []),
  });
  const figures = () =>
    figuresOf({
      filters,
      rows: [1, 2],
      unfilteredTotal: 9,
      isFiltered: filters.active.length > 0,
    } as unknown as List<any, any>);
  expect(figures()).toEqual({
    shown: 2,
    unfilteredTotal: 9,
    isFiltered: false,
    chosenValueCount: 0,
  });
  const choices = (...names: string[]) => names.map((name) => ({ id: name, name }));
  filters.edit({ fileExtension: choices('PDF'), category: choices('Tax', 'Benefits') });
  filters.apply();
  expect(figures()).toMatchObject({
    isFiltered: true,
    criteria: 'Category: Benefits, Tax >> FileType: PDF',
    chosenValueCount: 3,
  });
});
