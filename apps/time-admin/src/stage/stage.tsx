import './stage.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { TabId } from '@vandrel/time/admin-stage';
import type { ClassicPage } from '@vandrel/time/classic';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { observer } from 'mobx-react-lite';
import { type ComponentType, useRef } from 'react';
import { Hub } from '../hub/hub';
import type { StatusId } from '../status-board/codes';
import { StatusBoard } from '../status-board/status-board';
import { TimeOff } from '../time-off/time-off';
import { ClassicActions } from './classic-actions';
import { ClassicFrames } from './classic-frames';
import { Schedules } from './schedules';
import { StageController } from './stage-controller';
import type { Key } from './texts/en';
import { TimeCards } from './time-cards';

interface ViewProps {
  status?: readonly StatusId[];
  days?: ShownPeriod;
  setActiveTab(tab: TabId, status?: readonly StatusId[]): void;
}

/** The new screens by tab. Tabs that are missing here only have a classic screen. */
const views: { readonly [Tab in TabId]?: ComponentType<ViewProps> } = {
  OVERVIEW: Hub,
  STATUS_BOARD: StatusBoard,
  TIME_CARDS: TimeCards,
  TIME_OFF: TimeOff,
  SCHEDULES: Schedules,
};

const area = 'vandrel.app.time.admin.stage';

export const AdminStage = observer(function AdminStage() {
  const stage = useController(() => new StageController(new Set(Object.keys(views) as TabId[])));
  const { facts, model, hasClassic, switchToClassic, openClassicPage } = stage;
  return (
    <div className="time-stage">
      <QelUnifiedHeader
        titleKey="app.time.shared.title.timeAndAttendance"
        autoId={`${area}.header`}
        breadcrumb={<QelBackLink />}
        actions={
          <>
            {hasClassic && (
              <QelButton
                kind="tertiary"
                text="vandrel.app.time.admin.switchToClassic"
                autoId={`${area}.classic`}
                onClick={switchToClassic}
              />
            )}
            <ClassicActions pages={model.actions} onOpen={openClassicPage} />
          </>
        }
      />
      <QelLoad
        load={facts}
        header="vandrel.app.time.admin.failed"
        skeleton={<QelSkeleton tabs={3} />}
      >
        {() => <Tabs stage={stage} />}
      </QelLoad>
    </div>
  );
});

const Tabs = observer(function Tabs({ stage }: { stage: StageController }) {
  const { model, tab, version, status, days, openTab } = stage;
  const place = useRef<HTMLDivElement>(null);
  if (!tab)
    return (
      <QelEmptyStateMessage
        title="vandrel.app.time.admin.none.title"
        description="vandrel.app.time.admin.none.text"
      />
    );
  const tabs = model.tabs.map(({ id }) => ({
    id,
    text: `vandrel.app.time.admin.tab.${id}` satisfies Key,
    autoId: `${area}.tab.${id}`,
  }));
  const setActiveTab: ViewProps['setActiveTab'] = async (id, shownStatus) => {
    await openTab(id, shownStatus);
    // The button that was pressed disappears with its tab, so the focus moves to the new tab.
    place.current?.querySelector<HTMLElement>(`[data-vndlautoid="${area}.tab.${id}"]`)?.focus();
  };
  const [, otherVersion] = tab.versions;
  const View = version === 'new' ? views[tab.id] : undefined;
  return (
    <div ref={place}>
      <QelTabs
        label="vandrel.app.time.admin.tabs"
        tabs={tabs}
        value={tab.id}
        onChange={(id) => void openTab(id)}
        autoId={`${area}.tabs`}
      >
        {otherVersion && <VersionSwitch stage={stage} />}
        {/* Only the open tab is kept on the page, so that a tab always opens with current data. */}
        {View && <View key={tab.id} status={status} days={days} setActiveTab={setActiveTab} />}
        <ClassicFrames page={version === 'classic' ? (tab.id as ClassicPage) : undefined} />
      </QelTabs>
    </div>
  );
});

/** The tabs that have both versions, by the names that their texts use. */
const tabTextNames = { TIME_CARDS: 'timecard', SCHEDULES: 'schedule' } as const;

/** A button that switches the tab between its new and its classic screen. */
const VersionSwitch = observer(function VersionSwitch({
  stage: { tab, version, switchVersion },
}: {
  stage: StageController;
}) {
  const tabName = tabTextNames[tab!.id as keyof typeof tabTextNames];
  const prefix = `vandrel.app.time.admin.tab.blendedexperience.${tabName}.button` as const;
  const key: Key = version === 'classic' ? `${prefix}.checkOutQuon` : `${prefix}.backToClassic`;
  return (
    <QelButton
      className="time-other-face"
      kind="tertiary"
      text={key}
      autoId={key}
      onClick={switchVersion}
    />
  );
});
