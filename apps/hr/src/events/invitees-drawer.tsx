import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { omit } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { EventFormMode } from '../analytics/areas';
import { eventAnalytics } from '../analytics/event-analytics';
import type { Invitee } from '../data/records';
import { findInvitees } from './event-form';

export interface InviteesDrawerContext {
  /** The employees who are already invited. */
  people: readonly Invitee[];
  all: readonly Invitee[];
  formMode: EventFormMode;
}

/** An invitee in the form that the list needs. */
type PickedInvitee = Invitee & PickedPerson;
const pickedInviteeOf = (invitee: Invitee): PickedInvitee => ({
  ...invitee,
  id: invitee.employeeId,
  name: invitee.displayName ?? invitee.employeeId,
  detail: [invitee.position?.name, invitee.location?.name].filter(Boolean).join(', '),
});

/** Lets the user choose several employees, and returns them to the drawer below. */
export const InviteesDrawer = observer(function InviteesDrawer() {
  const drawer = useController(() => new DrawerBase<InviteesDrawerContext>());
  const { people = [], all = [], formMode = 'Add' } = drawer.context ?? {};
  const [changed, setChanged] = useState<readonly PickedInvitee[]>();
  const chosenInvitees = changed ?? people.map(pickedInviteeOf);
  const apply = () => {
    eventAnalytics.applyPeople(
      formMode,
      chosenInvitees.length,
      chosenInvitees.length === all.length ? 'All' : 'Individual',
    );
    const removed = people.filter(({ employeeId }) =>
      chosenInvitees.every((one) => one.employeeId !== employeeId),
    );
    if (removed.length > 0) eventAnalytics.removeInvitees(formMode, removed.length, 'Button');
    void drawer.goBack({
      people: chosenInvitees.map((one) => omit(one, ['id', 'name', 'detail'])),
    });
  };
  const cancel = () => {
    eventAnalytics.cancelPeople(formMode, chosenInvitees.length);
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
        <PersonPicker<PickedInvitee>
          multiple
          label="hr.event.people"
          value={chosenInvitees}
          onChange={setChanged}
          load={async (_, { search }) => {
            const found = findInvitees(search, all);
            if (search) eventAnalytics.searchPeople(formMode, found.length, all.length);
            return found.map(pickedInviteeOf);
          }}
        />
      )}
    </DrawerFrame>
  );
});
