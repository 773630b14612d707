import type { List } from '@vandrel/framework/list';
import { reaction } from 'mobx';
import { useLayoutEffect } from 'react';

export interface ListReports {
  search(): void;
  filter(): void;
  turn(): void;
}

/** Tells what people do with a list, and not what it begins with. */
export function useListReports(list: List<any, any>, { search, filter, turn }: ListReports): void {
  useLayoutEffect(() => {
    const after = (look: () => unknown, report: () => void) =>
      reaction(
        () => (list.isNew ? undefined : look()),
        (now, before) => now && before !== undefined && report(),
      );
    const ends = [after(() => list.search !== '', search), after(() => list.filters.applied, filter), after(() => list.page, turn)];
    return () => {
      for (const end of ends) end();
    };
  }, [list, search, filter, turn]);
}
