import type { DialogProps } from '@vandrel/framework/dialogs';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { faultOf } from './days-field';
import type { FilterOffers } from './filter-offers';
import { FilterRow } from './filter-row';
import { ids } from './ids';
import type { Key } from './texts/en';

/** All filters of a list at once. Nothing of it counts before it is applied. */
export const FilterDialog = observer(function FilterDialog({ data: offers, hide }: DialogProps<FilterOffers>) {
  const text = useText();
  const { filters, shown } = offers;
  const leave = () => {
    filters.cancel();
    hide();
  };
  const days = shown.filter((name) => offers.filterOf(name).as === 'days');
  const apply = () => {
    if (days.every((name) => !faultOf(filters.edited[name])) && filters.apply(...shown)) leave();
  };
  const reset = () => {
    filters.reset();
    filters.edit(Object.fromEntries(days.map((name) => [name, offers.filterOf(name).first])));
  };
  return (
    <DialogFrame
      testId={ids.dialog}
      title={<span data-testid={ids.title}>{text('vandrel.app.time.cards.filter.title' satisfies Key)}</span>}
      actions={
        <>
          <ZrtButton data-variant="tertiary" data-testid={ids.cancel} onClick={leave}>
            {text('qel.core.label.cancel')}
          </ZrtButton>
          <ZrtButton data-variant="secondary" data-testid={ids.reset} onClick={reset}>
            {text('vandrel.app.time.cards.filter.reset' satisfies Key)}
          </ZrtButton>
          <ZrtButton data-variant="primary" data-testid={ids.apply} onClick={apply}>
            {text('qel.core.label.apply')}
          </ZrtButton>
        </>
      }
    >
      <div className="time-filters">
        {shown.map((name) => (
          <FilterRow key={name} name={name} offers={offers} />
        ))}
      </div>
    </DialogFrame>
  );
});
