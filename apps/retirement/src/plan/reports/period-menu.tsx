import type { DayRange } from '@vandrel/core/day';
import type { Filters } from '@vandrel/framework/filters';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { observer } from 'mobx-react-lite';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { askForRange } from './custom-range-dialog';
import { type Period, reportPeriodTexts } from './periods';

const periodIds = Object.keys(reportPeriodTexts) as Period['id'][];

/** The menu that selects the period of the reports. */
export const PeriodMenu = observer(function PeriodMenu({ filters }: { filters: Filters<any> }) {
  const text = useText<Key>();
  const dates = useDates();
  const { id, range }: Period = filters.applied['period'];
  const apply = (period: Period) => {
    filters.edit({ period });
    filters.apply();
  };
  const choose = async (newId: Period['id']) => {
    if (newId !== 'custom') {
      apply({ id: newId });
      return;
    }
    const newRange: DayRange | undefined = await askForRange(range);
    if (newRange) apply({ id: newId, range: newRange });
  };
  return (
    <ZrtPopup placement="below" activation="menu">
      <ZrtButton
        slot="trigger"
        className="qel-button"
        data-variant="tertiary"
        data-testid={ids.CLIENT_REPORTS.RANGE}
      >
        {range
          ? dates.period({ startDate: range.from, endDate: range.to })
          : text(reportPeriodTexts[id])}
        <QelIcon name="arrow-solid-down" />
      </ZrtButton>
      <ZrtMenu>
        {periodIds.map((periodId) => (
          <ZrtMenuitem key={periodId} data-close onClick={() => void choose(periodId)}>
            {text(reportPeriodTexts[periodId])}
          </ZrtMenuitem>
        ))}
      </ZrtMenu>
    </ZrtPopup>
  );
});
