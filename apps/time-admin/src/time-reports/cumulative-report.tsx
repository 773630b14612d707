import './time-reports.css';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import type { Choice } from '@vandrel/framework/filters';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { ChoiceBoxes, ChoiceSearch } from '@vandrel/framework/kit/filter-fields';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { typedFigure } from '@vandrel/framework/money';
import { reportFormats, unassigned } from '@vandrel/time/codes';
import type { ReportOptions } from '@vandrel/time/letters';
import type { LaborLevelDetail } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import { type ReportProps, reportDialog } from './dialogs';
import { AddressField, ReportDays, reportForm } from './fields';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.reports';
const dialogName = 'emailCumulativeMonthlyReportDialog';

interface OfferedOptions extends Required<ReportOptions> {
  details: readonly LaborLevelDetail[];
}
async function loadOfferedOptions({ account }: ReportProps): Promise<OfferedOptions> {
  const [{ LaborLevels = [], ReportTypes = [], UnpaidNonWorkTypes = [] }, details] =
    await Promise.all([
      account.call('ADMIN.TIMECARD.GET_REPORT_OPTIONS', {}),
      account.rows('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_LABORLEVEL_DETAIL', {}),
    ]);
  return { LaborLevels, ReportTypes, UnpaidNonWorkTypes, details };
}

/** Returns `undefined` for negative hours. */
const readHours = (typed: string) => {
  const figure = Number(typedFigure(typed));
  return figure >= 0 ? figure : undefined;
};
const idsOf = (choices: readonly Choice[]) => choices.map(({ id }) => Number(id));

const cumulativeReportForm = (
  { data: { account, StartDate, EndDate, address }, hide }: DialogProps<ReportProps>,
  { ReportTypes }: OfferedOptions,
) =>
  reportForm({
    start: {
      email: address,
      organization: '',
      organizationDetails: [] as readonly Choice[],
      reportType: `${ReportTypes[0]?.ReportTypeID ?? ''}`,
      targetHours: '',
      forecastHoursPerMonth: '',
      includeNonWorkTypes: false,
      unpaidNonWorkType: [] as readonly Choice[],
    },
    send: (EmailAddress, entered) =>
      account.call('SEND_CUMULATIVE_HOURS_BY_LABORLEVEL_REPORT', {
        StartDate,
        EndDate,
        EmailAddress,
        ReportFormatType: reportFormats.XSLX,
        LaborLevelID: Number(entered.organization),
        LaborLevelDetailsIDs: idsOf(entered.organizationDetails),
        ReportType: Number(entered.reportType),
        Target: readHours(entered.targetHours)!,
        ForecastHoursPerMonth: typedFigure(entered.forecastHoursPerMonth) ?? '',
        IncludeNonWork: entered.includeNonWorkTypes,
        NonWorkIDs: entered.includeNonWorkTypes ? idsOf(entered.unpaidNonWorkType) : [],
      }),
    hide,
    dependencies: { perChoice: () => ({ organization: { organizationDetails: [] } }) },
  });

function CumulativeReport(props: DialogProps<ReportProps>) {
  const { load } = useController(() => loadOnce(() => loadOfferedOptions(props.data)));
  return load.value ? (
    <Fields {...props} offered={load.value} />
  ) : (
    <DialogFrame title={`${textPrefix}.cumulative`} autoId={dialogName}>
      <QelLoad load={load}>{() => null}</QelLoad>
    </DialogFrame>
  );
}

function Fields({ offered, ...props }: DialogProps<ReportProps> & { offered: OfferedOptions }) {
  const text = useText<Key>();
  const edit = useController(() => cumulativeReportForm(props, offered));
  const { LaborLevels, ReportTypes, UnpaidNonWorkTypes, details } = offered;
  const detailsOf = (organization: string): Choice[] =>
    details
      .filter(({ LaborLevelID }) => LaborLevelID === Number(organization))
      .filter(({ DetailID }) => DetailID !== unassigned)
      .map(({ DetailID, DetailName = '–' }) => ({ id: `${DetailID}`, name: DetailName }));
  return (
    <EditDialog
      edit={edit}
      title={`${textPrefix}.cumulative`}
      save={`${textPrefix}.send`}
      autoId={dialogName}
      onCancel={props.cancel}
    >
      {({ organization, includeNonWorkTypes }) => (
        <>
          <ReportDays {...props.data} />
          <AddressField edit={edit} />
          <QelField
            {...edit.field('organization')}
            label={`${textPrefix}.level`}
            required
            error={`${textPrefix}.levelMissing`}
            empty={`${textPrefix}.choose`}
            options={LaborLevels.map(({ LaborLevelID, LaborLevelName = '–' }) => [
              LaborLevelID,
              LaborLevelName,
            ])}
          />
          {organization !== '' && (
            <div>
              <span id={`${dialogName}.details`} className="time-reports-label">
                {text(`${textPrefix}.details`)}
              </span>
              <ChoiceSearch
                {...edit.field('organizationDetails')}
                labelledBy={`${dialogName}.details`}
                options={detailsOf(organization)}
              />
            </div>
          )}
          <QelField
            {...edit.field('reportType')}
            label={`${textPrefix}.type`}
            required
            options={ReportTypes.map(({ ReportTypeID, ReportTypeName = '–' }) => [
              ReportTypeID,
              ReportTypeName,
            ])}
          />
          <div className="time-reports-row">
            {(['targetHours', 'forecastHoursPerMonth'] as const).map((field) => (
              <QelFigureField
                key={field}
                {...edit.field(field)}
                label={`${textPrefix}.${field}` satisfies Key}
                required={field === 'targetHours'}
                read={readHours}
                error={`${textPrefix}.hoursWrong`}
              />
            ))}
          </div>
          <QelCheck
            {...edit.field('includeNonWorkTypes')}
            label={`${textPrefix}.includeNonWorkTypes`}
          />
          {includeNonWorkTypes && UnpaidNonWorkTypes.length > 0 && (
            <fieldset className="time-reports-types">
              <legend id={`${dialogName}.types`}>{text(`${textPrefix}.unpaid`)}</legend>
              <ChoiceBoxes
                {...edit.field('unpaidNonWorkType')}
                labelledBy={`${dialogName}.types`}
                options={UnpaidNonWorkTypes.map(({ PayTypeID, PayTypeName = '–' }) => ({
                  id: `${PayTypeID}`,
                  name: PayTypeName,
                }))}
              />
            </fieldset>
          )}
        </>
      )}
    </EditDialog>
  );
}

/**
 * The dialog that sends a report by e-mail. It shows how many hours each part of the company has
 * worked in each month.
 */
export const EmailCumulativeMonthlyReport = reportDialog(dialogName, observer(CumulativeReport));
