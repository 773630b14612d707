import type { Day } from '@vandrel/core/day';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelField, QelRadios } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ledgerPeriods, periods } from '../data/codes';
import type { OptionsController } from './options-controller';
import { daysOf, periodEndDateType, periodTexts } from './periods';
import { faultsOfDays } from './submission';
import type { Key } from './texts/en';

export const DatesField = observer(function DatesField({
  options: { form, edit },
}: {
  options: OptionsController;
}) {
  const text = useText<Key>();
  const [lastChanged, setLastChanged] = useState<'start' | 'end'>();
  const { dates } = form;
  if (!dates) return null;
  const { startDay, endDay, dateType } = edit.value;
  const faults = faultsOfDays(form, edit.value, lastChanged);
  const error = (fault: Key | undefined) => fault && text(fault);
  const isRequired = !dates.isOptional;
  const changeDay = (day: 'start' | 'end', value: Day) => {
    setLastChanged(day);
    edit.change({ [`${day}Day`]: value, dateRangeType: 'OV_CUSTOM' });
  };
  if (dates.kind === 'day')
    return (
      <DayField
        label="reports.options.day"
        required
        value={startDay}
        error={error(faults.start)}
        autoId="reporting.options.day"
        onChange={(day) => edit.change({ startDay: day, endDay: day })}
      />
    );
  const offeredPeriods = dates.kind === 'ledger' ? ledgerPeriods : periods;
  return (
    <fieldset className="reports-option-days">
      <legend className="sr-only">{text('reports.options.days')}</legend>
      <QelField
        {...edit.field('dateRangeType')}
        label="reports.options.period"
        options={offeredPeriods.map((period) => [period, periodTexts[period]])}
        autoId="reporting.options.period"
        onChange={(period) => {
          const days = daysOf(period);
          edit.change({
            dateRangeType: period,
            ...(days && { startDay: days.from, endDay: days.to }),
          });
        }}
      />
      <DayField
        label="reports.options.day.first"
        required={isRequired}
        value={startDay}
        error={error(faults.start)}
        autoId="reporting.options.startDate"
        onChange={(day) => changeDay('start', day)}
      />
      <DayField
        label="reports.options.day.last"
        required={isRequired}
        value={endDay}
        error={error(faults.end)}
        autoId="reporting.options.endDate"
        onChange={(day) => changeDay('end', day)}
      />
      {dates.kind === 'check' && (
        <QelRadios
          name="dateType"
          label="reports.options.days.type"
          value={dateType === periodEndDateType ? periodEndDateType : dates.type!}
          options={[
            [dates.type!, 'reports.options.days.type.check'],
            [periodEndDateType, 'reports.options.days.type.end'],
          ]}
          autoId="reporting.options.dateType"
          onChange={(type) => edit.change({ dateType: type })}
        />
      )}
    </fieldset>
  );
});
