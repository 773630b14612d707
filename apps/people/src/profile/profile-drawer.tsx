import '../person/person.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { useDrawer } from '@vandrel/framework/drawers';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { DrawerHeader } from '@vandrel/framework/kit/unified-header';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { nameOf, namesIn, type Person } from '@vandrel/people/person';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { onPersonChange } from '../data/people-service';
import { EmailLink } from '../person/contacts';
import { NoAccess } from '../person/no-access';
import { noValueText } from '../person/no-value-text';
import { PersonHead } from '../person/person-head';
import { PeoplePersonalView } from '../personal/personal-view';
import type { Key } from '../texts/en';
import { loadOwnProfile } from './own-profile';

export interface ProfileDrawerContext {
  initials?: string;
  avatarKey?: string;
  workerName?: string;
}

const tabs = [
  { id: 'personal', text: 'people.view.overview' },
  { id: 'user', text: 'people.profile.account' },
  { id: 'employment', text: 'people.profile.employment' },
] as const satisfies readonly { id: string; text: Key }[];
type Tab = (typeof tabs)[number]['id'];

const timed = {
  category: 'my-profile',
  tags: ['employee', 'my-profile', 'personal'],
  dimension31: 'personal',
  dimension32: 'my-profile',
};

class ProfileController {
  tab: Tab = 'personal';
  readonly drawer = new DrawerBase<ProfileDrawerContext>();
  readonly load = new Load((company: ClientSelectionItem) =>
    measured('Load [PeopleApp MyProfile]', timed, () => loadOwnProfile(company)),
  );

  constructor() {
    observed(this);
  }

  connect({ id, company }: Place) {
    const init = () => {
      if (company) void this.load.clearAndLoad(company);
    };
    void this.drawer.register(this, { id, init });
    return [this.load.end, onPersonChange(() => void this.load.reload())];
  }

  turnTo(tab: Tab): void {
    this.tab = tab;
  }
}

/**
 * The drawer with the signed-in user's own record. The company decides whether they can see and
 * change it.
 */
export const MyProfileAppDrawer = observer(function MyProfileAppDrawer() {
  const text = useText<Key>();
  const { id, target } = useDrawer()!;
  const profile = useController(() => new ProfileController());
  const { value } = profile.load;
  return (
    <div className="people-person">
      <DrawerHeader drawerId={id} target={target}>
        {typeof value === 'object' ? (
          <PersonHead person={value.person} heading="h2" />
        ) : (
          <h2>{profile.drawer.context?.workerName ?? text('people.profile.title')}</h2>
        )}
      </DrawerHeader>
      <div className="qel-drawer-body">
        <QelLoad load={profile.load}>
          {(own) => {
            if (own === 'closed') return <NoAccess text="people.profile.closed" />;
            return (
              <QelTabs
                label="people.views"
                tabs={tabs}
                value={profile.tab}
                onChange={profile.turnTo}
              >
                {profile.tab === 'personal' && (
                  <PeoplePersonalView person={own.person} canChange={own.canChange} />
                )}
                {profile.tab === 'user' && <Account person={own.person} />}
                {profile.tab === 'employment' && <Employment person={own.person} />}
              </QelTabs>
            );
          }}
        </QelLoad>
      </div>
    </div>
  );
});

function Account({ person: { contact } }: { person: Person }) {
  const { username, email = contact.email } = userInfo();
  return (
    <Facts>
      <Fact label="people.profile.username">{username}</Fact>
      <Fact label="people.contact.userEmail">
        {email ? <EmailLink email={email} /> : noValueText}
      </Fact>
      <Fact label="people.contact.userPhonePrimary">
        {contact.phone ? quon.formats.phone.display(contact.phone) : noValueText}
      </Fact>
    </Facts>
  );
}

function Employment({ person: { worker } }: { person: Person }) {
  const dates = useDates();
  const { jobTitle, organizationUnit, supervisor, hireDate, employeeId } = worker ?? {};
  return (
    <Facts>
      <Fact label="people.job">{jobTitle || noValueText}</Fact>
      <Fact label="people.unit">{organizationUnit || noValueText}</Fact>
      <Fact label="people.supervisor">
        {supervisor ? nameOf(namesIn(supervisor.name)) : noValueText}
      </Fact>
      <Fact label="people.hireDate">{hireDate ? dates.day(hireDate) : noValueText}</Fact>
      <Fact label="people.personal.employeeId">{employeeId || noValueText}</Fact>
    </Facts>
  );
}
