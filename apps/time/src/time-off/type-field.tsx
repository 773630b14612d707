import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';
import type { TimeOffPolicyDetail } from '@vandrel/time/time-off';
import { typeNameOf } from './own-time-off';

interface TypeFieldProps extends EditedField<string, string> {
  types: readonly TimeOffPolicyDetail[];
}

export function TypeField({ types, ...field }: TypeFieldProps) {
  return (
    <QelField
      {...field}
      label="app.time.employee.pto.drawer.PTOSubmitRequestDrawer.selectedType"
      required
      error="app.time.off.ask.typeMissing"
      empty="app.time.employee.pto.drawer.shared.select.type"
      options={types.map((one) => [one.PayTypeID, typeNameOf(one)])}
      autoId="timeOff.type"
    />
  );
}
