import type { EditedField } from '@vandrel/framework/edit-form';
import { QelField } from '@vandrel/framework/kit/field';

/** The field for the name of a saved item. A name of spaces only counts as empty. */
export const NameField = ({
  field,
  autoId,
}: {
  field: EditedField<'name', string>;
  autoId: string;
}) => (
  <QelField
    {...field}
    onChange={(name) => field.onChange(name.trimStart())}
    autoId={`${autoId}.name`}
    label="qel.core.label.name"
    required
    error="payroll.arrange.nameMissing"
  />
);
