import { Marked } from '@vandrel/framework/kit/marked';
import type { List } from '@vandrel/framework/list';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';

/** The list whose search the names in it are marked for. */
export const SearchedListContext = createContext<Pick<List<any>, 'search'>>({ search: '' });

/** What names a row. */
export const MarkedName = observer(function Name({ text }: { text: string }) {
  const { search } = useContext(SearchedListContext);
  return (
    <span className="qel-list-name">
      <Marked text={text} sought={search} />
    </span>
  );
});
