import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import type { PayrollGroupedViewComponent } from './payroll-grouped-view-component';
import type { Key } from './texts/en';

/** Filters all sections while the user types. Enter moves to the first match. */
export const PayeeSearch = observer(function PayeeSearch({
  layout,
}: {
  layout: PayrollGroupedViewComponent;
}) {
  const text = useText<Key>();
  const { sections } = layout;
  return (
    <ZrtInputContainer className="payroll-search">
      <input
        type="search"
        autoComplete="off"
        aria-label={text('payroll.entry.search')}
        placeholder={text('payroll.entry.search')}
        value={sections.searchText}
        onChange={({ target }) => sections.filterWorkers(target.value)}
        onKeyDown={({ key }) =>
          key === 'Enter' && void layout.reveal(layout.shownPayees[0], { expands: false })
        }
      />
    </ZrtInputContainer>
  );
});
