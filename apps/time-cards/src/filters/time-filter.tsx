import './filters.css';
import { useController } from '@vandrel/framework/controller';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import type { Filters } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { observer } from 'mobx-react-lite';
import { FilterDialog } from './filter-dialog';
import { FilterOffers } from './filter-offers';
import { ids } from './ids';
import type { Key } from './texts/en';

interface TimeFilterProps {
  filters: Filters<any>;
  /** Those that the dialog offers, in its order. */
  names: readonly string[];
}

/** Opens the dialog in which a list of time's is narrowed, and says by how many filters it is now. */
export const TimeFilter = observer(function TimeFilter({ filters, names }: TimeFilterProps) {
  const text = useText();
  const offers = useController(() => new FilterOffers(filters, names));
  const { count } = offers;
  const open = () => {
    filters.cancel();
    offers.ask();
    inject(IVandrelDialogService).open({ view: FilterDialog, data: offers, name: ids.dialog, width: 520, closeByEscape: true });
  };
  return (
    <ZrtButton className="qel-button" data-variant="tertiary" data-testid={ids.link} onClick={open}>
      <QelIcon name="filter-slider" />
      <span data-testid={ids.header}>{text('vandrel.app.time.cards.filter.open' satisfies Key)}</span>
      {count > 0 && (
        <>
          <ZrtTag data-variant="blue" data-testid={ids.count}>
            {count}
          </ZrtTag>
          <span className="sr-only">{text('vandrel.app.time.cards.filter.applied' satisfies Key)}</span>
        </>
      )}
    </ZrtButton>
  );
});
