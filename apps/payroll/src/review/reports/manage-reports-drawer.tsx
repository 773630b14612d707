import '../review.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import type { CustomReport } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { ManageReportsController } from './manage-reports-controller';

export const ManageReportsDrawer = observer(function ManageReportsDrawer() {
  const text = useText<Key>();
  const choice = useController(() => new ManageReportsController());
  const actions = (
    <>
      <QelButton kind="tertiary" text="payroll.review.manage.cancel" onClick={() => void choice.drawer.goBack(undefined, 'cancel')} />
      <QelButton kind="primary" text="payroll.review.manage.apply" onClick={choice.apply} />
    </>
  );
  return (
    <DrawerFrame title={text('payroll.review.manage.title')} subtitle={text('payroll.review.manage.text')} actions={actions}>
      <div className="payroll-review-drawer">
        {choice.drawer.context?.accessibleReports.map(({ reportId, reportName, availableFormats }) => (
          <fieldset key={reportId}>
            <legend>{reportName}</legend>
            {availableFormats.map(({ format }) => (
              <label key={format}>
                <input type="checkbox" checked={choice.isWanted(reportId, format)} onChange={() => choice.toggle(reportId, format)} />
                {format}
              </label>
            ))}
          </fieldset>
        ))}
        {choice.offersCustomReports && (
          <QelLoad load={choice.customReports} header="payroll.review.manage.customFailed">
            {(reports) => <CustomReports choice={choice} reports={reports} />}
          </QelLoad>
        )}
        <label className="payroll-review-remember">
          <input type="checkbox" checked={choice.isPreferenceSaved} onChange={choice.toggleSaved} />
          {text('payroll.review.manage.remember')}
        </label>
      </div>
    </DrawerFrame>
  );
});

interface CustomReportsProps {
  choice: ManageReportsController;
  reports: readonly CustomReport[];
}

/** What the company has put together for itself. */
const CustomReports = observer(function CustomReports({ choice, reports }: CustomReportsProps) {
  const text = useText<Key>();
  if (reports.length === 0) return null;
  return (
    <fieldset>
      <legend>{text('payroll.review.manage.custom')}</legend>
      {reports.map(({ reportId, reportName }) => (
        <label key={reportId}>
          <input type="checkbox" checked={choice.added.includes(reportId)} onChange={() => choice.toggleCustom(reportId)} />
          {reportName}
        </label>
      ))}
    </fieldset>
  );
});
