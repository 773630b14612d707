import { type EditBase, EditForm, type FieldDependencies } from '@vandrel/framework/edit-form';
import { isRefusal, objection } from '@vandrel/framework/errors';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelField } from '@vandrel/framework/kit/field';
import { translator } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import { reportStatuses } from '@vandrel/time/codes';
import { emailPattern } from '@vandrel/time/letters';
import type { ReportProps } from './dialogs';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.admin.reports';

export const ReportDays = ({ StartDate, EndDate }: Pick<ReportProps, 'StartDate' | 'EndDate'>) => (
  <p>{useDates().period({ startDate: dayIn(StartDate), endDate: dayIn(EndDate) })}</p>
);

export const AddressField = ({ edit }: { edit: EditBase<{ email: string }> }) => (
  <QelField
    {...edit.field('email')}
    label={`${textPrefix}.email`}
    required
    error={`${textPrefix}.emailWrong`}
  >
    {(control) => <input {...control} type="email" autoComplete="email" pattern={emailPattern} />}
  </QelField>
);

interface ReportFormOptions<T> {
  start: T;
  send(EmailAddress: string, entered: T): Promise<{ Status?: number }>;
  /** Closes the dialog. */
  hide(): void;
  dependencies?: FieldDependencies<T>;
}

/**
 * Creates the form of a report dialog. It sends the report, closes the dialog and shows a
 * confirmation.
 */
export const reportForm = <T extends { email: string }>({
  start,
  send,
  hide,
  dependencies,
}: ReportFormOptions<T>) =>
  new EditForm({
    ...dependencies,
    start,
    async save(entered) {
      const address = entered.email.trim();
      const { Status } = await send(address, entered).catch((error) => {
        throw isRefusal(error) ? error : objection(`${textPrefix}.maybeSent`);
      });
      // The service may respond without having sent the report. Some versions send the word
      // "success" instead of a number.
      if (Status !== reportStatuses.SUCCESS && !/^success$/i.test(`${Status}`))
        throw objection(`${textPrefix}.notSent`);
      hide();
      return address;
    },
    toast: (address) => textOf(`${textPrefix}.sent`, address),
  });
