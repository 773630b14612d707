import type { Day } from '@vandrel/core/day';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { useText } from '@vandrel/framework/locale';
import { parseISO } from 'date-fns';
import type { CopyFault } from './copy-days';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.scheduler.drawer.copy';

interface CopyDayFieldProps {
  label: Key;
  value: Day;
  fault: CopyFault | undefined;
  onChange(day: Day): void;
}

export function CopyDayField({ label, value, fault, onChange }: CopyDayFieldProps) {
  const text = useText<Key>();
  const told = () => {
    if (!fault) return undefined;
    if (!('day' in fault)) return text(`${own}.${fault.kind}`);
    const form =
      fault.kind === 'MustStartOn' ? ({ weekday: 'long' } as const) : ({ year: 'numeric', month: '2-digit', day: '2-digit' } as const);
    return text(`${own}.${fault.kind}`, dateFormat(form).format(parseISO(fault.day)));
  };
  return <DayField name="day" label={label} value={value} required error={told()} onChange={onChange} />;
}
