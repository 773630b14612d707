import { type DayRange, today } from '@vandrel/core/day';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import type { Filters } from '@vandrel/framework/filters';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { isValidDayRange, QelDayRange } from '@vandrel/framework/kit/day-range';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { dialogTestIds } from '../parts/ids';
import type { Key } from '../texts/en';
import type { RunPeriod } from './period';

export const PeriodMenu = observer(function PeriodMenu({ filters }: { filters: Filters<any> }) {
  const text = useText<Key>();
  const dates = useDates();
  const period: RunPeriod = filters.applied['period'];
  const isCustom = typeof period === 'object';
  const choose = (next: RunPeriod) => {
    filters.edit({ period: next });
    filters.apply('period');
  };
  const chooseDays = async () => {
    const data = isCustom ? period : { from: '', to: today() };
    const days = await openDialog(DaysDialog, data, { width: 480 });
    if (days) choose(days);
  };
  const periodText = isCustom
    ? `${dates.day(period.from)} - ${dates.day(period.to)}`
    : text(`reports.period.${period}`);
  const check = <QelIcon name="control-checkmark" className="reports-check" />;
  return (
    <ZrtPopup activation="menu">
      <ZrtButton
        slot="trigger"
        className="qel-button"
        {...autoIdProps('reporting.details.dateFilter.button')}
      >
        {text('reports.period')}: {periodText}
        <QelIcon name="arrow-solid-down" />
      </ZrtButton>
      <ZrtMenu {...autoIdProps('reporting.details.dateFilter.menu')}>
        {(['7', '30', '90', '365', 'all'] as const).map((option) => (
          <ZrtMenuitem
            key={option}
            data-close
            {...autoIdProps(`reporting.details.dateFilter.menu.${option}`)}
            onClick={() => choose(option)}
          >
            {text(`reports.period.${option}`)}
            {period === option && check}
          </ZrtMenuitem>
        ))}
        <ZrtMenuitem
          data-close
          {...autoIdProps('reporting.details.dateFilter.menu.custom')}
          onClick={() => void chooseDays()}
        >
          {text('reports.period.custom')}
          {isCustom && check}
        </ZrtMenuitem>
      </ZrtMenu>
    </ZrtPopup>
  );
});

/** The maximum number of days, about 100 years. */
const maxDays = 36_525;

function DaysDialog({ data, hide }: DialogProps<DayRange, DayRange>) {
  const [days, setDays] = useState(data);
  const canApply = isValidDayRange(days, maxDays);
  return (
    <DialogFrame
      title="reports.period.custom"
      autoId={dialogTestIds.days}
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => hide()} />
          <QelButton
            kind="primary"
            text="qel.core.label.apply"
            disabled={!canApply}
            onClick={() => hide(days)}
          />
        </>
      }
    >
      <QelDayRange value={days} mostDays={maxDays} latest={today()} onChange={setDays} />
    </DialogFrame>
  );
}
