import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { observer } from 'mobx-react-lite';
import type { InsightsSection } from './insights';
import { InsightsPanel } from './insights-panel';

export interface InsightsDrawerContext {
  insightsData: { sections: readonly InsightsSection[] };
}

/** The insights panel as a drawer, for screens that are too narrow to show it beside the list. */
export const TimeCardSummaryInsightsDrawer = observer(function TimeCardSummaryInsightsDrawer() {
  const { context } = useController(() => new DrawerBase<InsightsDrawerContext>());
  const sections = context?.insightsData.sections ?? [];
  return (
    <DrawerFrame title="vandrel.app.time.cards.insights">
      <div className="time-cards-drawer">
        <InsightsPanel
          sections={sections}
          testIdPrefix="vandrel.app.time.timecardsummary.insightsdrawer"
        />
      </div>
    </DrawerFrame>
  );
});
