import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { reportFormats } from '@vandrel/time/codes';
import { type ReportProps, reportDialog } from './dialogs';
import { AddressField, ReportDays, reportForm } from './fields';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.reports';
const dialogName = 'emailTimeCardReportDialog';

const timeCardReportForm = ({
  data: { account, StartDate, EndDate, address },
  hide,
}: DialogProps<ReportProps>) =>
  reportForm({
    start: { email: address, reportFormatType: `${reportFormats.XSLX}` },
    send: (EmailAddress, { reportFormatType }) =>
      account.call('ADMIN.TIMECARD.SEND_TIMECARD_REPORT', {
        StartDate,
        EndDate,
        EmailAddress,
        ReportFormatType: Number(reportFormatType),
      }),
    hide,
  });

function TimeCardReport(props: DialogProps<ReportProps>) {
  const edit = useController(() => timeCardReportForm(props));
  return (
    <EditDialog
      edit={edit}
      title={`${idPrefix}.timeCards`}
      save={`${idPrefix}.send`}
      autoId={dialogName}
      onCancel={props.cancel}
    >
      {() => (
        <>
          <ReportDays {...props.data} />
          <AddressField edit={edit} />
          <QelField
            {...edit.field('reportFormatType')}
            label={`${idPrefix}.format`}
            options={[
              [reportFormats.XSLX, `${idPrefix}.format.XSLX` satisfies Key],
              [reportFormats.PDF, `${idPrefix}.format.PDF` satisfies Key],
            ]}
          />
        </>
      )}
    </EditDialog>
  );
}

export const EmailTimeCardReport = reportDialog(dialogName, TimeCardReport);
