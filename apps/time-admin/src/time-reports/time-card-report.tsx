import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { reportFormats } from '@vandrel/time/codes';
import { type ReportProps, reportDialog } from './dialogs';
import { AddressField, ReportDays, reportForm } from './fields';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.reports';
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
      title={`${textPrefix}.timeCards`}
      save={`${textPrefix}.send`}
      autoId={dialogName}
      onCancel={props.cancel}
    >
      {() => (
        <>
          <ReportDays {...props.data} />
          <AddressField edit={edit} />
          <QelField
            {...edit.field('reportFormatType')}
            label={`${textPrefix}.format`}
            options={[
              [reportFormats.XSLX, `${textPrefix}.format.XSLX` satisfies Key],
              [reportFormats.PDF, `${textPrefix}.format.PDF` satisfies Key],
            ]}
          />
        </>
      )}
    </EditDialog>
  );
}

export const EmailTimeCardReport = reportDialog(dialogName, TimeCardReport);
