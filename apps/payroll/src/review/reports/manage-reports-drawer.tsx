import '../review.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { CustomReport, ReportFormat } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import type { ChosenReports, ManageReportsContext } from '../drawer-contexts';
import type { Key } from '../texts/en';
import { formatFlags, type Report } from './report-list';
import { type ReportPreference, ReportPreferencesService } from './report-services';

interface ReportChoice {
  clientId: string;
  offeredReports: readonly Report[];
  selection: ReportPreference;
  /** The company's own reports that are selected. Undefined if the user may not see any. */
  customReports: readonly CustomReport[] | undefined;
  /** True if the choice also applies to later payrolls. */
  isRemembered: boolean;
}

const selectionOf = (reports: readonly Report[]): ReportPreference =>
  Object.fromEntries(
    reports.map(({ reportId, availableFormats }) => {
      const flags = availableFormats.map(({ format, hidden }) => [formatFlags[format], !hidden]);
      return [reportId, { selected: Object.fromEntries(flags) }];
    }),
  );

const createEdit = () =>
  new EditDrawer({
    open: ({
      clientId,
      accessibleReports: offered,
      selectedReports,
      customReports,
    }: ManageReportsContext): ReportChoice => {
      const selection = selectionOf(selectedReports.filter(({ isCustom }) => !isCustom));
      return { clientId, offeredReports: offered, selection, customReports, isRemembered: false };
    },
    save: async (
      { selection: firmSelection, customReports, isRemembered },
      { clientId, payPeriodPk },
    ): Promise<ChosenReports> => {
      const preferences = inject(ReportPreferencesService);
      const customSelection = Object.fromEntries(
        (customReports ?? []).map(({ reportId }) => [reportId, { selected: { isPdf: true } }]),
      );
      const selection: ReportPreference = { ...firmSelection, ...customSelection };
      if (isRemembered) await preferences.setReportPreferences(selection, clientId);
      preferences.cachePayPeriodReportPreference(clientId, payPeriodPk, selection);
      return { selection, ...(customReports && { customReports }) };
    },
    returnsResult: true,
  });

export function ManageReportsDrawer() {
  const text = useText<Key>();
  const edit = useController(createEdit);
  const toggle = ({ selection }: ReportChoice, reportId: string, format: ReportFormat) => {
    const flag = formatFlags[format];
    const { selected } = selection[reportId]!;
    const changed = { selected: { ...selected, [flag]: !selected[flag] } };
    edit.change({ selection: { ...selection, [reportId]: changed } });
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.review.manage.title"
      subtitle="payroll.review.manage.text"
      save="payroll.review.manage.apply"
    >
      {(value) => (
        <div className="payroll-review-drawer">
          {value.offeredReports.map(({ reportId, reportName, availableFormats }) => (
            <fieldset key={reportId}>
              <legend>{reportName}</legend>
              {availableFormats.map(({ format }) => (
                <label key={format}>
                  <input
                    type="checkbox"
                    checked={value.selection[reportId]?.selected[formatFlags[format]] ?? false}
                    onChange={() => toggle(value, reportId, format)}
                  />
                  {format}
                </label>
              ))}
            </fieldset>
          ))}
          {value.customReports && (
            <CustomReports
              clientId={value.clientId}
              chosenReports={value.customReports}
              onChange={(customReports) => edit.change({ customReports })}
            />
          )}
          <label className="payroll-review-remember">
            <input
              type="checkbox"
              checked={value.isRemembered}
              onChange={() => edit.change({ isRemembered: !value.isRemembered })}
            />
            {text('payroll.review.manage.remember')}
          </label>
        </div>
      )}
    </EditDrawerFrame>
  );
}

interface CustomReportsProps {
  clientId: string;
  chosenReports: readonly CustomReport[];
  onChange(chosen: readonly CustomReport[]): void;
}

function CustomReports({ clientId, chosenReports, onChange }: CustomReportsProps) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => payrollService.customReports({ clientId })));
  const isChosen = ({ reportId }: CustomReport) =>
    chosenReports.some((one) => one.reportId === reportId);
  const toggle = (report: CustomReport, allReports: readonly CustomReport[]) => {
    const isChosenNow = (one: CustomReport) => (one === report ? !isChosen(one) : isChosen(one));
    onChange(allReports.filter(isChosenNow));
  };
  return (
    <QelLoad load={load} header="payroll.review.manage.customFailed">
      {(allReports) =>
        allReports.length > 0 && (
          <fieldset>
            <legend>{text('payroll.review.manage.custom')}</legend>
            {allReports.map((report) => (
              <label key={report.reportId}>
                <input
                  type="checkbox"
                  checked={isChosen(report)}
                  onChange={() => toggle(report, allReports)}
                />
                {report.reportName}
              </label>
            ))}
          </fieldset>
        )
      }
    </QelLoad>
  );
}
