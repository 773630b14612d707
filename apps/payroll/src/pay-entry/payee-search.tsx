import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import type { PayeeSections } from './payee-sections';
import type { Key } from './texts/en';

/** Narrows all sections at once, as somebody types. */
export const PayeeSearch = observer(function PayeeSearch({ sections }: { sections: PayeeSections }) {
  const text = useText<Key>();
  return (
    <ZrtInputContainer className="payroll-search">
      <input
        type="search"
        autoComplete="off"
        aria-label={text('payroll.entry.search')}
        placeholder={text('payroll.entry.search')}
        value={sections.searchText}
        onChange={({ target }) => sections.filterWorkers(target.value)}
      />
    </ZrtInputContainer>
  );
});
