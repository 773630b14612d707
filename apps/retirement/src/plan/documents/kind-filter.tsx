import type { Filters } from '@vandrel/framework/filters';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { observer } from 'mobx-react-lite';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import type { DocumentTableName } from './document-table';

interface KindFilterProps {
  table: DocumentTableName;
  filters: Filters<any>;
  kinds: readonly (readonly [kind: string, text: Key])[];
}

/** Filters documents by type. A selection is applied immediately. */
export const KindFilter = observer(function KindFilter({ table, filters, kinds }: KindFilterProps) {
  const text = useText<Key>();
  const [chosen] = filters.applied['kind'];
  const choose = (kind: string | undefined, input: HTMLInputElement) => {
    filters.edit({ kind: kind ? [kind] : [] });
    filters.apply();
    // Closes the popup.
    input.dispatchEvent(new Event('dismiss', { bubbles: true }));
  };
  const options = [
    [undefined, 'retirement.docsAndForms.docsTable.filterButton.none'] as const,
    ...kinds,
  ];
  return (
    <ZrtPopup placement="below" alignment="end">
      <ZrtButton
        slot="trigger"
        className="qel-button"
        data-variant="primary"
        data-size="small"
        data-testid={testId(ids.DOCS_AND_FORMS.FILTER, table)}
      >
        <QelIcon name="filter-slider" />
        {text('retirement.docsAndForms.docsTable.filterButton')}
        {chosen && <ZrtTag>1</ZrtTag>}
      </ZrtButton>
      <form className="retirement-kinds">
        <fieldset>
          <legend>{text('retirement.docsAndForms.docsTable.filterButton.header')}</legend>
          {options.map(([kind, label]) => (
            <label key={label} className="qel-check">
              <input
                type="radio"
                name="filterList"
                checked={chosen === kind}
                data-testid={testId(ids.DOCS_AND_FORMS.FILTER_OPTION, table, kind ?? 'NONE')}
                onChange={({ target }) => choose(kind, target)}
              />
              {text(label)}
            </label>
          ))}
        </fieldset>
      </form>
    </ZrtPopup>
  );
});
