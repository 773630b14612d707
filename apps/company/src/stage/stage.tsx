import { settings } from '@vandrel/company/codes';
import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { rightsOf, useRights } from '@vandrel/framework/rights';
import { Steps } from '@vandrel/framework/steps';
import { observer } from 'mobx-react-lite';
import { type TabId, tabIds, tabs } from './tabs';

/** With this, another application opens a tab. */
export interface SettingsContext {
  tab?: string;
}

const isTab = (id: string | undefined): id is TabId => tabIds.some((one) => one === id);

const settingsSteps = () =>
  new Steps<TabId, SettingsContext>({
    address: 'settings',
    views: tabs,
    way: () => [],
    launch: ({ tab }) => ({ of: undefined, step: isTab(tab) ? tab : undefined }),
    async enter(wished, { company }) {
      if (!company) return undefined;
      const rights = await rightsOf(company.caid, settings);
      const open = tabIds.filter((id) => rights[tabs[id].right].visible);
      return open.find((id) => id === wished) ?? open[0];
    },
  });

/** How the company is set up. */
export const SettingsStage = observer(function SettingsStage() {
  const steps = useController(settingsSteps);
  const rights = useRights(settings);
  const open = tabIds.filter((id) => rights[tabs[id].right].visible);
  return (
    <>
      <QelUnifiedHeader titleKey="company.settings.title" />
      {steps.state === 'open' && !steps.shown ? (
        <QelEmptyStateMessage icon="lock-locked" title="company.settings.none" description="company.settings.noneText" />
      ) : (
        <QelTabs
          label="company.settings.title"
          tabs={open.map((id) => ({ id, text: tabs[id].text, autoId: `vandrel.app.company.tab.${id}` }))}
          value={steps.place.step ?? steps.shown?.id}
          onChange={(id) => void steps.open(undefined, id)}
        >
          <QelSteps steps={steps} />
        </QelTabs>
      )}
    </>
  );
});
