import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { InsightsSection } from './insights';
import { InsightsPanel } from './insights-panel';
import type { Key } from './texts/en';

export interface InsightsDrawerContext {
  insightsData: { sections: readonly InsightsSection[] };
}

/** The same panel, where there is no room for it beside the time cards. */
export const TimeCardSummaryInsightsDrawer = observer(function TimeCardSummaryInsightsDrawer() {
  const text = useText<Key>();
  const { drawer } = useController(() => {
    const base = new DrawerBase<InsightsDrawerContext>();
    const made = { drawer: base, connect: ({ id }: Place) => void base.register(made, { id }) };
    return made;
  });
  const sections = drawer.context?.insightsData.sections ?? [];
  return (
    <DrawerFrame title={text('vandrel.app.time.cards.insights')}>
      <div className="time-cards-drawer">
        <InsightsPanel sections={sections} testIdPrefix="vandrel.app.time.timecardsummary.insightsdrawer" />
      </div>
    </DrawerFrame>
  );
});
