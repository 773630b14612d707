import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { FigureInput } from '@vandrel/framework/kit/figure-field';

interface DueDaysFieldProps extends Pick<QelFieldProps, 'disabled' | 'autoId' | 'onChange'> {
  /** As it is typed; empty for none. */
  value: string;
}

/** How many days people have for what a document asks of them. */
export const DueDaysField = (field: DueDaysFieldProps) => (
  <QelField {...field} name="daysUntilDue" label="documents.asking.days" error="documents.asking.daysWrong" className="documents-due">
    {(control) => <FigureInput {...control} inputMode="numeric" maxLength={3} isWrong={/\D/.test(field.value.trim())} />}
  </QelField>
);
