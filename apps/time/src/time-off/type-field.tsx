import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { TimeOffPolicyDetail } from '@vandrel/time/time-off';
import { nameOf } from './own-time-off';
import type { Key } from './texts/en';

interface TypeFieldProps extends EditedField<string, string> {
  types: readonly TimeOffPolicyDetail[];
}

export function TypeField({ types, ...field }: TypeFieldProps) {
  const text = useText<Key>();
  return (
    <QelField
      {...field}
      label={text('app.time.employee.pto.drawer.PTOSubmitRequestDrawer.selectedType')}
      required
      error={text('app.time.off.ask.typeMissing')}
      empty={text('app.time.employee.pto.drawer.shared.select.type')}
      options={types.map((one) => [one.PayTypeID, nameOf(one)])}
      autoId="timeOff.type"
    />
  );
}
