import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import type { Key } from '../texts/en';
import type { PayrollListViewComponent } from './payroll-list-view-component';

const autoId = 'vandrel.app.payroll.payrollEntry.search';

/**
 * The search field. It searches only on Enter, because each search may remove payees with unsaved
 * pay from the screen.
 */
export const ListSearch = observer(function ListSearch({
  layout,
}: {
  layout: PayrollListViewComponent;
}) {
  const text = useText<Key>();
  const { searchValue } = layout.pages;
  const [typed, setTyped] = useState(searchValue);
  useEffect(() => setTyped(searchValue), [searchValue]);
  const isSearched = typed === searchValue;
  const search = async (wished: string) => {
    if (wished === searchValue) return;
    const isDone = await layout.onSearch(wished);
    if (!isDone) setTyped(searchValue);
  };
  return (
    <search className="payroll-search payroll-list-search">
      <ZrtInputContainer onZrtEventReset={() => void search('')}>
        <input
          type="search"
          autoComplete="off"
          enterKeyHint="search"
          data-vndlautoid={`${autoId}.searchBar`}
          aria-label={text('payroll.entry.search')}
          placeholder={text('payroll.entry.search')}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
          onKeyDown={({ key }) => key === 'Enter' && void search(typed)}
        />
      </ZrtInputContainer>
      <ZrtButton
        data-vndlautoid={`${autoId}.searchButton`}
        aria-disabled={isSearched || undefined}
        onClick={() => void search(typed)}
      >
        {text('payroll.list.search')}
      </ZrtButton>
    </search>
  );
});
