import type { Filters } from '@vandrel/framework/filters';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { type Pill, pillTexts, type SummaryFilters } from './summary-filters';
import type { Key } from './texts/en';
import { TimeFilter } from './time-filter';

const inDialog: readonly (keyof SummaryFilters)[] = ['status', 'unit', 'custom', 'employee'];
const pills = Object.keys(pillTexts) as Pill[];

/** Everything that narrows the summary: the dialog, and one press each for what needs attention. */
export const SummaryFilterBar = observer(function SummaryFilterBar({ filters }: { filters: Filters<SummaryFilters> }) {
  const text = useText();
  const on = filters.applied.pills;
  const press = (pill: Pill) => {
    filters.edit({ pills: pills.filter((one) => (one === pill) !== on.includes(one)) });
    filters.apply('pills');
  };
  return (
    <div className="time-filter-bar">
      <TimeFilter filters={filters} names={inDialog} />
      <fieldset className="time-pills">
        <legend className="sr-only">{text('vandrel.app.time.cards.pills' satisfies Key)}</legend>
        {pills.map((pill) => (
          <ZrtButton
            key={pill}
            data-size="small"
            data-testid={`vandrel.app.time.timecardsummary.smartpill.${pill}`}
            aria-pressed={on.includes(pill)}
            onClick={() => press(pill)}
          >
            {text(pillTexts[pill])}
          </ZrtButton>
        ))}
      </fieldset>
    </div>
  );
});
