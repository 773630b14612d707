import './time-off.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { AccrualHistory } from './accrual-history';
import { timeOffAnalytics } from './analytics';
import { Balances } from './balances';
import {
  canBePaidOut,
  canBeRequested,
  isBalanceShown,
  type OwnTimeOff,
  type TimeOffData,
} from './own-time-off';
import { Requests, type RequestView } from './requests';
import type { Key } from './texts/en';

const tabs = [
  {
    id: 'summary',
    text: 'app.time.employee.pto.drawer.summary',
    autoId: 'app.time.employee.pto.drawer.tab0',
  },
  {
    id: 'requests',
    text: 'app.time.employee.pto.drawer.requests.title',
    autoId: 'app.time.employee.pto.drawer.tab1',
  },
  {
    id: 'history',
    text: 'app.time.employee.pto.drawer.tab.accrualhistory.title',
    autoId: 'vandrel.app.time.employee.pto.drawer.tab.accrualhistory.title',
  },
] as const satisfies readonly { id: string; text: Key; autoId: string }[];
type Tab = (typeof tabs)[number]['id'];

interface TimeOffRequestDrawerContext {
  timeOff: OwnTimeOff;
  currentTab?: Tab;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PTODrawer': TimeOffRequestDrawerContext;
  }
}

class TimeOffDrawerController {
  tab: Tab = 'summary';
  /** The view of the requests tab. It is kept when the user opens another tab. */
  view: RequestView = 'upcoming';
  /** The type of time off whose history is shown. */
  type = '';
  readonly drawer = new DrawerBase<TimeOffRequestDrawerContext>({
    onLeave: ({ cause }) => cause && timeOffAnalytics.leave(),
  });

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => this.show(this.drawer.context?.currentTab ?? 'summary'),
    });
  }

  turnTo(tab: Tab) {
    this.show(tab);
    if (tab === 'requests') timeOffAnalytics.openRequests();
  }

  turnToView(view: RequestView) {
    this.view = view;
  }
  turnToType(type: string) {
    this.type = type;
  }

  ask() {
    void this.drawer.open('vandrel.app.time.employee.drawers.PTOSubmitRequestDrawer', {
      timeOff: this.timeOff,
    });
  }
  askForBuyout() {
    timeOffAnalytics.openBuyout();
    void this.drawer.open('vandrel.app.time.employee.drawers.PTOSubmitBuyoutDrawer', {
      timeOff: this.timeOff,
    });
  }

  private get timeOff(): OwnTimeOff {
    return this.drawer.context!.timeOff;
  }
  private show(tab: Tab) {
    this.tab = tab;
  }
}

/** The drawer for the employee's time off, with balances, requests and history. */
export const PTODrawer = observer(function PTODrawer() {
  const text = useText<Key>();
  const controller = useController(() => new TimeOffDrawerController());
  const timeOff = controller.drawer.context?.timeOff;
  const details = timeOff?.load.value?.policy.TimeOffPolicyDetails ?? [];
  const hasSummary = details.some(isBalanceShown);
  const draw = (timeOffData: TimeOffData) => {
    const requests = (
      <Requests
        timeOff={timeOff!}
        drawer={controller.drawer}
        view={controller.view}
        onViewChange={controller.turnToView}
        isLeftForSummary={() => controller.tab === 'summary'}
      />
    );
    if (!hasSummary) {
      return (
        <>
          {details.some((one) => canBeRequested(one) || canBePaidOut(one)) && <RequestCard />}
          {requests}
        </>
      );
    }
    return (
      <QelTabs
        label="app.time.off.views"
        tabs={tabs}
        value={controller.tab}
        onChange={controller.turnTo}
      >
        {controller.tab === 'summary' && (
          <Balances account={timeOff!.account} timeOffData={timeOffData} />
        )}
        {controller.tab === 'requests' && requests}
        {controller.tab === 'history' && (
          <AccrualHistory
            account={timeOff!.account}
            policy={timeOffData.policy}
            type={controller.type}
            onTypeChange={controller.turnToType}
          />
        )}
      </QelTabs>
    );
  };
  const area = 'app.time.employee.pto.drawer.summary.requestTimeOff';
  return (
    <DrawerFrame
      title={
        <span data-vndlautoid="vandrel.app.time.employee.drawers.PTODrawer.drawerheader">
          <span data-vndlautoid="vandrel.app.time.employee.drawers.PTODrawer.drawerheader.title">
            {text('app.time.employee.pto.widget.title.timeOff')}
          </span>
        </span>
      }
      actions={
        <>
          {details.some(canBePaidOut) && (
            <QelButton
              kind="tertiary"
              text={`${area}.button.buyout`}
              autoId={`${area}.request.buyout`}
              onClick={controller.askForBuyout}
            />
          )}
          {details.some(canBeRequested) && (
            <QelButton
              kind="primary"
              text={`${area}.button.timeOff`}
              autoId={`${area}.request.timeoff`}
              onClick={() => controller.ask()}
            />
          )}
        </>
      }
    >
      {timeOff && (
        <QelLoad load={timeOff.load} header="app.time.off.failed">
          {draw}
        </QelLoad>
      )}
    </DrawerFrame>
  );
});

/** For employees who can't see balances. */
function RequestCard() {
  const text = useText<Key>();
  const area = 'app.time.employee.pto.drawer.summary.requestTimeOff';
  return (
    <QelCard className="time-off-invitation" autoId={`${area}.card`}>
      <div data-vndlautoid={`${area}.alert`}>
        <QelIcon name="quon-i-time-calendar-01" autoId={`${area}.icon`} />
        <div>
          <strong data-vndlautoid={`${area}.title`}>{text(`${area}.title`)}</strong>
          <p data-vndlautoid={`${area}.text`}>{text(`${area}.text`)}</p>
        </div>
      </div>
    </QelCard>
  );
}
