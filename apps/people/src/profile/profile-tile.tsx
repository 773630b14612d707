import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useTile } from '@vandrel/framework/tile';
import { initialsOf, nameOf } from '@vandrel/people/person';
import { onPersonChange } from '../data/people-service';
import { PersonHead } from '../person/person-head';
import { loadOwnProfile } from './own-profile';

/** The tile that opens the user's own record. Hidden if the user doesn't work for the company. */
export function ProfileTile() {
  const own = useTile({
    async load(company) {
      const profile = await loadOwnProfile(company);
      return typeof profile === 'string' ? undefined : profile;
    },
    onChange: onPersonChange,
  });
  if (!own) return null;
  const { key, names } = own.person;
  const open = () =>
    openDrawer('vandrel.app.party.employee.myProfileDrawer', {
      initials: initialsOf(names),
      avatarKey: key.ssoGuid ?? key.workerId,
      workerName: nameOf(names),
    });
  return (
    <QelCard
      header="people.profile.title"
      actions={<QelButton kind="tertiary" text="people.profile.open" onClick={open} />}
    >
      <PersonHead person={own.person} heading="strong" />
    </QelCard>
  );
}
