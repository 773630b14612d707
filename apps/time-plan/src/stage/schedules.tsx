import { useController } from '@vandrel/framework/controller';
import { DeviceProfile, matchesMedia } from '@vandrel/framework/device';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { rightsIn } from '@vandrel/time/rights';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { ChoiceButtons } from '../schedule/choice-buttons';
import { Schedule } from '../schedule/schedule';
import type { ScheduleHost } from '../schedule/schedule-controller';
import { Scheduler } from '../scheduler/scheduler';
import type { Key as SchedulerKey } from '../scheduler/texts/en';
import { listMediaQuery } from '../shifts/notify';
import { templateAnalytics } from '../templates/template-analytics';
import { Templates } from '../templates/templates';
import { loadScheduleHost, type ScheduleKind } from './host';

const idPrefix = 'vandrel.app.time.admin.schedule';
const scheduler = 'vandrel.app.time.admin.scheduler';
const templatesDrawer =
  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplateAltViewDrawer';

type View = ScheduleKind | 'templates';
const views = {
  calendar: `${scheduler}.calendar`,
  scheduler: `${scheduler}.label`,
} as const satisfies Record<ScheduleKind, SchedulerKey>;

class SchedulesController {
  readonly load = new Load(loadScheduleHost);
  /** Undefined until the user chooses a view. */
  view: View | undefined = undefined;
  /** The view from which the templates were opened, and to which they lead back. */
  previousView: View | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.view = keptScreenState<ScheduleKind>('schedules', place);
    return [
      this.load.start(place.company),
      reaction(
        () => this.view,
        (view) => view !== 'templates' && keepScreenState('schedules', place, view),
      ),
    ];
  }
  openView(view: View) {
    this.previousView = this.view;
    this.view = view;
  }
}

/** Shows the schedule, the scheduler and the templates to users who plan shifts. */
export const Schedules = observer(function Schedules() {
  const controller = useController(() => new SchedulesController());
  const { load, view: chosenView, previousView, openView } = controller;
  const container = useRef<HTMLDivElement>(null);
  /** The pressed button disappears, so the focus has to move. */
  const moveFocusAndOpen = (view: View) => {
    container.current!.focus({ preventScroll: true });
    openView(view);
  };
  const templatesButton = (
    host: ScheduleHost,
    reload: () => Promise<unknown>,
    report?: () => void,
  ) => {
    const open = () => {
      report?.();
      const isNarrow = matchesMedia(listMediaQuery) || DeviceProfile.isTablet;
      if (isNarrow) openDrawer(templatesDrawer, { host, onPublished: reload });
      else moveFocusAndOpen('templates');
    };
    const canView = rightsIn(host.access).section('SCHEDULES_TEMPLATES').view;
    if (!canView) return undefined;
    return (
      <QelButton
        kind="tertiary"
        text="vandrel.app.time.admin.schedule.template.label"
        autoId={`${idPrefix}.templates`}
        onClick={open}
      />
    );
  };
  return (
    <div ref={container} tabIndex={-1}>
      <QelLoad load={load} header={`${idPrefix}.failed`} skeleton={<QelSkeleton rows={8} />}>
        {(host) => {
          if (chosenView === 'templates')
            return (
              <Templates host={host} onBack={() => moveFocusAndOpen(previousView ?? 'calendar')} />
            );
          const view: ScheduleKind =
            host.views.find((one) => one === chosenView) ?? host.views[0] ?? 'calendar';
          return (
            <div className="time-schedules">
              {host.views.length > 1 && (
                <ChoiceButtons<ScheduleKind>
                  legend={`${scheduler}.views`}
                  choices={views}
                  value={view}
                  onChange={openView}
                />
              )}
              {view === 'scheduler' ? (
                <Scheduler
                  host={host}
                  forceDefaultView={previousView === 'templates'}
                  tools={(reload) => templatesButton(host, reload)}
                />
              ) : (
                <Schedule
                  host={host}
                  tools={({ plan, shownSchedule }) =>
                    templatesButton(host, plan.reload, () => templateAnalytics.open(shownSchedule))
                  }
                />
              )}
            </div>
          );
        }}
      </QelLoad>
    </div>
  );
});
