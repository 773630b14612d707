import type { Day } from '@vandrel/core/day';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { useText } from '@vandrel/framework/locale';
import { parseISO } from 'date-fns';
import type { CopyFault } from './copy-days';
import type { Key } from './texts/en';

const prefix = 'vandrel.app.time.admin.scheduler.drawer.copy';

const weekdayFormat = { weekday: 'long' } as const;
const dayFormat = { year: 'numeric', month: '2-digit', day: '2-digit' } as const;

interface CopyDayFieldProps {
  label: Key;
  value: Day;
  fault: CopyFault | undefined;
  onChange(day: Day): void;
}

export function CopyDayField({ label, value, fault, onChange }: CopyDayFieldProps) {
  const text = useText<Key>();
  const faultText = () => {
    if (!fault) return undefined;
    if (!('day' in fault)) return text(`${prefix}.${fault.kind}`);
    const format = fault.kind === 'MustStartOn' ? weekdayFormat : dayFormat;
    return text(`${prefix}.${fault.kind}`, dateFormat(format).format(parseISO(fault.day)));
  };
  return (
    <DayField
      name="day"
      label={label}
      value={value}
      required
      error={faultText()}
      onChange={onChange}
    />
  );
}
