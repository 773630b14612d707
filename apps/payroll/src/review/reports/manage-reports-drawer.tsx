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
import { type Report, wishes } from './report-list';
import { type ReportPreference, ReportPreferencesService } from './report-services';

interface Choice {
  clientId: string;
  offered: readonly Report[];
  selection: ReportPreference;
  /** The company's own reports that are selected. Undefined if the user may not see any. */
  customReports: readonly CustomReport[] | undefined;
  /** True if the choice also applies to later payrolls. */
  isRemembered: boolean;
}

const wishesOf = ({ reportId, availableFormats }: Report) => {
  const selected = Object.fromEntries(
    availableFormats.map(({ format, hidden }) => [wishes[format], !hidden]),
  );
  return [reportId, { selected }] as const;
};

const choice = () =>
  new EditDrawer({
    open: ({
      clientId,
      accessibleReports: offered,
      selectedReports,
      customReports,
    }: ManageReportsContext): Choice => {
      const selection = Object.fromEntries(
        selectedReports.filter(({ isCustom }) => !isCustom).map(wishesOf),
      );
      return { clientId, offered, selection, customReports, isRemembered: false };
    },
    save: async (
      { selection: ofFirm, customReports, isRemembered },
      { clientId, payPeriodPk },
    ): Promise<ChosenReports> => {
      const preferences = inject(ReportPreferencesService);
      const own = (customReports ?? []).map(({ reportId }) => [
        reportId,
        { selected: { isPdf: true } },
      ]);
      const selection: ReportPreference = { ...ofFirm, ...Object.fromEntries(own) };
      if (isRemembered) await preferences.setReportPreferences(selection, clientId);
      preferences.cachePayPeriodReportPreference(clientId, payPeriodPk, selection);
      return { selection, ...(customReports && { customReports }) };
    },
    handsBack: true,
  });

export function ManageReportsDrawer() {
  const text = useText<Key>();
  const edit = useController(choice);
  const toggle = ({ selection }: Choice, reportId: string, format: ReportFormat) => {
    const { selected } = selection[reportId]!;
    const name = wishes[format];
    edit.change({
      selection: {
        ...selection,
        [reportId]: { selected: { ...selected, [name]: !selected[name] } },
      },
    });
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
          {value.offered.map(({ reportId, reportName, availableFormats }) => (
            <fieldset key={reportId}>
              <legend>{reportName}</legend>
              {availableFormats.map(({ format }) => (
                <label key={format}>
                  <input
                    type="checkbox"
                    checked={value.selection[reportId]?.selected[wishes[format]] ?? false}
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
              chosen={value.customReports}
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
  chosen: readonly CustomReport[];
  onChange(chosen: readonly CustomReport[]): void;
}

function CustomReports({ clientId, chosen, onChange }: CustomReportsProps) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => payrollService.customReports({ clientId })));
  const isChosen = ({ reportId }: CustomReport) => chosen.some((one) => one.reportId === reportId);
  return (
    <QelLoad load={load} header="payroll.review.manage.customFailed">
      {(all) =>
        all.length > 0 && (
          <fieldset>
            <legend>{text('payroll.review.manage.custom')}</legend>
            {all.map((report) => (
              <label key={report.reportId}>
                <input
                  type="checkbox"
                  checked={isChosen(report)}
                  onChange={() => onChange(all.filter((one) => isChosen(one) !== (one === report)))}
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
