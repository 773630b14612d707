import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { omit } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { EventLabel } from '../analytics/areas';
import { eventReports } from '../analytics/event-reports';
import type { Invitee } from '../data/records';
import { invitedBy } from './event-form';

export interface InviteesContext {
  /** Who is invited already. */
  people: readonly Invitee[];
  all: readonly Invitee[];
  label: EventLabel;
}

/** As the list shows them. */
type Picked = Invitee & PickedPerson;
const picked = (invitee: Invitee): Picked => ({
  ...invitee,
  id: invitee.employeeId,
  name: invitee.displayName ?? invitee.employeeId,
  detail: [invitee.position?.name, invitee.location?.name].filter(Boolean).join(', '),
});

/** Several people, who are handed back to the drawer below. */
export const InviteesDrawer = observer(function InviteesDrawer() {
  const drawer = useController(() => new DrawerBase<InviteesContext>());
  const { people = [], all = [], label = 'Add' } = drawer.context ?? {};
  const [chosen, setChosen] = useState<readonly Picked[]>();
  const now = chosen ?? people.map(picked);
  const apply = () => {
    eventReports.applyPeople(label, now.length, now.length === all.length ? 'All' : 'Individual');
    const removed = people.filter(({ employeeId }) => now.every((one) => one.employeeId !== employeeId));
    if (removed.length > 0) eventReports.removeInvitees(label, removed.length, 'Button');
    void drawer.goBack({ people: now.map((one) => omit(one, ['id', 'name', 'detail'])) });
  };
  const cancel = () => {
    eventReports.cancelPeople(label, now.length);
    void drawer.goBack();
  };
  const actions = (
    <>
      <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={cancel} />
      <QelButton kind="primary" text="hr.event.invite" onClick={apply} />
    </>
  );
  return (
    <DrawerFrame title="hr.event.people" actions={actions}>
      {drawer.context && (
        <PersonPicker<Picked>
          several
          label="hr.event.people"
          value={now}
          onChange={setChosen}
          load={async (_, { search }) => {
            const found = invitedBy(search, all);
            if (search) eventReports.searchPeople(label, found.length, all.length);
            return found.map(picked);
          }}
        />
      )}
    </DrawerFrame>
  );
});
