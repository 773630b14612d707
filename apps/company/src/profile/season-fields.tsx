import { QelField, QelRadios } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { daysOf, months, noSeason, type Season } from './profile-form';

interface SeasonFieldsProps {
  value: Season;
  onChange(value: Season): void;
}

export function SeasonFields({ value, onChange }: SeasonFieldsProps) {
  return (
    <>
      <QelRadios
        name="isSeasonalBusiness"
        label="company.profile.seasonal"
        value={value.isSeasonal ? 'yes' : 'no'}
        options={[
          ['yes', 'company.profile.yes'],
          ['no', 'company.profile.no'],
        ]}
        onChange={(answer) =>
          onChange(answer === 'yes' ? { ...value, isSeasonal: true } : noSeason)
        }
      />
      {value.isSeasonal && (
        <>
          <DayFields
            label="company.profile.seasonStart"
            month="startMonth"
            day="startDay"
            value={value}
            onChange={onChange}
          />
          <DayFields
            label="company.profile.seasonEnd"
            month="endMonth"
            day="endDay"
            value={value}
            onChange={onChange}
          />
        </>
      )}
    </>
  );
}

interface DayFieldsProps extends SeasonFieldsProps {
  label: Key;
  month: 'startMonth' | 'endMonth';
  day: 'startDay' | 'endDay';
}

/** The fields for a day without a year. */
function DayFields({ label, month, day, value, onChange }: DayFieldsProps) {
  const text = useText<Key>();
  const days = daysOf(value[month]);
  return (
    <fieldset className="company-profile-day">
      <legend>{text(label)}</legend>
      <QelField
        name={month}
        label="company.profile.month"
        required
        error="company.profile.monthMissing"
        empty=""
        options={months()}
        value={value[month]}
        onChange={(next) =>
          onChange({
            ...value,
            [month]: next,
            [day]: daysOf(next).includes(value[day]) ? value[day] : '',
          })
        }
      />
      <QelField
        name={day}
        label="company.profile.day"
        required
        error="company.profile.dayMissing"
        empty={value[day] ? undefined : ''}
        options={days.map((one) => [one, one])}
        value={value[day]}
        onChange={(next) => onChange({ ...value, [day]: next })}
      />
    </fieldset>
  );
}
