import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { FigureInput } from '@vandrel/framework/kit/figure-field';

interface DueDaysFieldProps extends Pick<QelFieldProps, 'disabled' | 'autoId' | 'onChange'> {
  /** The number of days as the user typed it. Empty if there is no due date. */
  value: string;
}

/** The field for the number of days that readers have to act. */
export const DueDaysField = (field: DueDaysFieldProps) => (
  <QelField
    {...field}
    name="daysUntilDue"
    label="documents.asking.days"
    error="documents.asking.daysWrong"
    className="documents-due"
  >
    {(control) => (
      <FigureInput
        {...control}
        inputMode="numeric"
        maxLength={3}
        isWrong={/\D/.test(field.value.trim())}
      />
    )}
  </QelField>
);
