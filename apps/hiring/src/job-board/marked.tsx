import { Marked } from '@vandrel/framework/kit/marked';
import type { List } from '@vandrel/framework/list';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';

/** The list that contains the names. Matches with its search text are highlighted. */
export const SearchedListContext = createContext<Pick<List<any>, 'search'>>({ search: '' });

export const MarkedName = observer(function Name({ text }: { text: string }) {
  const { search } = useContext(SearchedListContext);
  return (
    <span className="qel-list-name">
      <Marked text={text} sought={search} />
    </span>
  );
});
