import { settingsRights } from '@vandrel/company/codes';
import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { Place } from '@vandrel/framework/place';
import { loadRights, useRights } from '@vandrel/framework/rights';
import { Steps } from '@vandrel/framework/steps';
import { observer } from 'mobx-react-lite';
import { structureRights } from '../organizations/structure-access';
import {
  StructureContext,
  type StructurePageContext,
  StructureStage,
  type StructureUnitView,
} from '../organizations/structure-stage';
import { unitViews } from '../organizations/unit-views';
import { type TabId, tabIds, tabs } from './tabs';

/** The context with which another application opens a tab or a unit of the structure. */
interface SettingsContext extends StructurePageContext {
  tab?: string;
}

const isTab = (id: string | undefined): id is TabId => tabIds.some((one) => one === id);
const isUnitView = (id: string | undefined): id is StructureUnitView =>
  id !== undefined && Object.hasOwn(unitViews, id);

class Settings {
  readonly steps = new Steps<TabId | StructureUnitView, SettingsContext>({
    address: 'settings',
    views: { ...tabs, ...unitViews },
    way: () => [],
    launch: (context) =>
      this.structure.enter(context) ?? {
        subjectId: undefined,
        step: isTab(context.tab) ? context.tab : undefined,
      },
    async enter(wished, { company, subjectId }) {
      if (!company) return undefined;
      const rights = await loadRights(company.caid, { ...settingsRights, ...structureRights });
      if (isUnitView(wished) && subjectId && rights.structure.visible) return wished;
      const visibleIds = tabIds.filter((id) => rights[tabs[id].right].visible);
      return visibleIds.find((id) => id === wished) ?? visibleIds[0];
    },
  });
  readonly structure = new StructureStage(this.steps);

  connect(place: Place) {
    return [...this.structure.connect(place), ...this.steps.connect(place)];
  }
}

export const SettingsStage = observer(function SettingsStage() {
  const { steps, structure } = useController(() => new Settings());
  const rights = useRights(settingsRights);
  const visibleIds = tabIds.filter((id) => rights[tabs[id].right].visible);
  const shownId = steps.place.step ?? steps.currentStep?.id;
  return (
    <StructureContext value={structure}>
      {isUnitView(shownId) ? (
        <QelSteps steps={steps} />
      ) : (
        <>
          <QelUnifiedHeader titleKey="company.settings.title" />
          {steps.state === 'open' && !steps.currentStep ? (
            <QelEmptyStateMessage
              icon="lock-locked"
              title="company.settings.none"
              description="company.settings.noneText"
            />
          ) : (
            <QelTabs
              label="company.settings.title"
              tabs={visibleIds.map((id) => ({
                id,
                text: tabs[id].text,
                autoId: `vandrel.app.company.tab.${id}`,
              }))}
              value={shownId}
              onChange={(id) => void steps.open(undefined, id)}
            >
              <QelSteps steps={steps} />
            </QelTabs>
          )}
        </>
      )}
    </StructureContext>
  );
});
