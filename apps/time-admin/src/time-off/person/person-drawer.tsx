import '../time-off.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import type { TimeOffPerson } from '../environment';
import { measureTimeOffStep } from '../steps';
import type { Key } from '../texts/en';
import { Ledger } from './ledger-tab';
import { loadTimeOffPerson, type TimeOffAdminDrawerContext } from './person';
import { type PersonTab, tabsFor } from './person-tabs';
import { Policies } from './policies-tab';
import { PersonRequests } from './requests-tab';
import { Summary } from './summary-tab';

const textPrefix = 'vandrel.app.time.admin.timeOff';

export interface TabProps {
  person: TimeOffPerson;
  /** The employee's drawer. Other drawers open over it, and it appears again when they close. */
  drawer: DrawerBase;
}
const views: Record<PersonTab, ComponentType<TabProps>> = {
  SUMMARY: Summary,
  REQUESTS: PersonRequests,
  ACCRUALS: Ledger,
  POLICIES: Policies,
};

class PersonController {
  readonly drawer = new DrawerBase<TimeOffAdminDrawerContext>();
  readonly person = new Load((company: Place['company']) =>
    measureTimeOffStep('person', () => loadTimeOffPerson(this.drawer.context ?? {}, company)),
  );
  private chosenTab: PersonTab | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect({ id, company }: Place) {
    const init = () => {
      this.openTab(this.drawer.context?.selectedTab);
      return this.person.clearAndLoad(company);
    };
    // Ignores what a task drawer returns when it closes. Otherwise, that would replace the
    // employee's context.
    void this.drawer.register(this, { id, init, resume: () => undefined });
    return this.person.end;
  }

  get tabs(): readonly PersonTab[] {
    const { value } = this.person;
    return value ? tabsFor(value.rights) : [];
  }
  get tab(): PersonTab | undefined {
    return this.tabs.find((tab) => tab === this.chosenTab) ?? this.tabs[0];
  }
  openTab(tab: PersonTab | undefined) {
    this.chosenTab = tab;
  }
}

/** The drawer with an employee's time off: balances, requests, ledger and policies. */
export const TimeOffAdminDrawer = observer(function TimeOffAdminDrawer() {
  const { drawer, person, tabs, tab, openTab } = useController(() => new PersonController());
  const { empFirstName = '', empLastName = '' } = drawer.context ?? {};
  const name = standardFormatName(empFirstName, empLastName);
  const tabOptions = tabs.map((id) => ({
    id,
    text: `${textPrefix}.tab.${id}` satisfies Key,
    autoId: `timeOffAdmin.tab.${id}`,
  }));
  const View = tab && views[tab];
  return (
    <DrawerFrame title={name || `${textPrefix}.title`} subtitle={name && `${textPrefix}.title`}>
      <QelLoad load={person}>
        {(value) =>
          View ? (
            <QelTabs label={`${textPrefix}.title`} tabs={tabOptions} value={tab} onChange={openTab}>
              <div className="days-off-drawer">
                <View person={value} drawer={drawer} />
              </div>
            </QelTabs>
          ) : (
            <QelEmptyStateMessage title={`${textPrefix}.noRights`} />
          )
        }
      </QelLoad>
    </DrawerFrame>
  );
});
