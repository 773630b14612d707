import { openDrawer } from '@vandrel/framework/drawers';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { useText } from '@vandrel/framework/locale';
import { userInfo } from '@vandrel/framework/user';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { timeCardAppOf } from '@vandrel/time/admin-stage';
import { sendNotice } from '@vandrel/time/notices';
import { rightsIn } from '@vandrel/time/rights';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { readPeopleWithMissingPunches } from './alerts';
import { openCardOf } from './open-person';
import { summaryAnalytics } from './summary-analytics';
import type { SummaryController } from './summary-controller';
import { shownSummaryOf } from './summary-usage';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.cards';
const testIdPrefix = 'vandrel.app.time.timecardsummary';
const batchApp = 'TAA_ADMIN_TIMECARD_BATCHACTION';

interface MoreMenuProps {
  controller: SummaryController;
  /** More options, which come first. */
  options?: readonly RowMenuOption[];
}

export const MoreMenu = observer(function MoreMenu({ controller, options = [] }: MoreMenuProps) {
  const text = useText<Key>();
  const [report, setReport] = useState<{ component: string; data: object; count: number }>();
  const { period, host } = controller;

  const openBatch = () => openAppWithTrail(`${textPrefix}.title`, { app: batchApp });
  const addPunches = () => {
    const cardApp = timeCardAppOf(host.hasNewerCard);
    openDrawer('WorkerDayStage', {
      workers: () => readPeopleWithMissingPunches(host.account, period!),
      ...(cardApp && {
        onEditCard: (_, worker) =>
          openCardOf(worker!, cardApp, controller.list, controller.approvals.latest),
      }),
      onSaved: controller.refresh,
    });
  };
  const remind = () => openDrawer('SendRemindersDrawer', { from: period!.from, to: period!.to });
  const openReport = (component: string) => {
    const { from: StartDate, to: EndDate } = period!;
    const data = { StartDate, EndDate, EmailID: userInfo().email, CAID: host.account.caid };
    setReport({ component, data, count: (report?.count ?? 0) + 1 });
  };
  const openDisplay = () =>
    openDrawer('vandrel.app.time.shared.drawers.TaaDisplayPreferencesDrawer', {
      onSaved: () => sendNotice('TIME_DISPLAY_CHANGED', undefined),
    });
  const option = (
    name: 'batch' | 'missing' | 'remind' | 'report' | 'monthlyReport' | 'alerts' | 'display',
    onClick: () => unknown,
  ) => ({
    text: `${textPrefix}.${name}` satisfies Key,
    autoId: `${testIdPrefix}.more.${name}`,
    onClick,
  });
  return (
    <>
      <QelRowMenu
        label={text(`${textPrefix}.more`)}
        onOpen={() => summaryAnalytics.openMenu(shownSummaryOf(controller.list))}
        options={() => [
          ...options,
          ...(isAppAvailable(batchApp) ? [option('batch', openBatch)] : []),
          ...(period && rightsIn(host.access).section('TIMECARD').edit
            ? [option('missing', addPunches)]
            : []),
          ...(period
            ? [
                option('remind', remind),
                option('report', () => openReport('EmailTimeCardReport')),
                option('monthlyReport', () => openReport('EmailCumulativeMonthlyReport')),
              ]
            : []),
          option('alerts', () => openDrawer('TAAEmployeeAlertsDrawer', {})),
          option('display', openDisplay),
        ]}
      />
      {/* Only opens its dialog: each time the user clicks, but not when the period changes. */}
      {report && (
        <QelZrtLazyload
          key={report.count}
          component={report.component}
          loadArguments={[{ openDialog: true, data: report.data }]}
        />
      )}
    </>
  );
});
