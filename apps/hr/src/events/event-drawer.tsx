import './events.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { uniqBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { eventAnalytics } from '../analytics/event-analytics';
import type { CustomEvent } from '../data/records';
import type { Key } from '../texts/en';
import { dayOf } from './day-events';
import { EventController } from './event-controller';
import { type EventForm, groupsOf } from './event-form';

const titles = 'vandrel.app.humanresources.views.addEventDrawer';

/** Shows a custom event, or the form for its creator. */
export const EventDrawer = observer(function EventDrawer() {
  const controller = useController(() => new EventController());
  const { edit, event, isOwn } = controller;
  if (event && !isOwn) {
    return (
      <EditDrawerFrame edit={edit} title={`${titles}.card.title`} save={null}>
        {() => <Details event={event} />}
      </EditDrawerFrame>
    );
  }
  const actions = event && (
    <QelButton
      kind="tertiary"
      destructive
      text="qel.core.label.delete"
      autoId="hr.event.delete"
      onClick={() => void controller.remove()}
    />
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title={event ? `${titles}.editEvent.title` : 'hr.event.add'}
      actions={actions}
      errorId="create-event-drawer-error"
    >
      {(form) => (
        <>
          <QelField
            {...edit.field('title')}
            label="hr.event.title"
            required
            error="hr.event.titleMissing"
          />
          <QelField
            {...edit.field('day')}
            type="date"
            label="hr.event.day"
            required
            error="hr.event.dayMissing"
          />
          <QelField {...edit.field('location')} label="hr.event.location" />
          <QelField {...edit.field('description')} rows={3} label="hr.event.description" />
          <InviteeFields controller={controller} form={form} />
        </>
      )}
    </EditDrawerFrame>
  );
});

const InviteeFields = observer(function InviteeFields({
  controller,
  form,
}: {
  controller: EventController;
  form: EventForm;
}) {
  const text = useText<Key>();
  const { edit, formMode, employees } = controller;
  const { isCompanyWide, people, positions, locations } = form;
  const inviteEverybody = (isOn: boolean) => {
    edit.field('isCompanyWide').onChange(isOn);
    eventAnalytics.inviteEverybody(formMode, isOn);
  };
  const groups = groupsOf(employees.value ?? []);
  // Events may contain only the IDs of the invited groups, without their names.
  const positionById = new Map(groups.positions.map((one) => [one.clientPositionId, one]));
  const locationById = new Map(groups.locations.map((one) => [one.locationId, one]));
  const invitedPositions = positions.map((one) => positionById.get(one.clientPositionId) ?? one);
  const invitedLocations = locations.map((one) => locationById.get(one.locationId) ?? one);
  const inviteButtons = () => (
    <div className="hr-event-choices">
      <QelButton
        size="small"
        icon="cross-plus"
        text="hr.event.people"
        onClick={() => void controller.chooseInvitees()}
      />
      <GroupChoice
        header="hr.event.positions"
        groups={groups.positions}
        idOf={({ clientPositionId }) => clientPositionId}
        value={invitedPositions}
        onApply={(chosen) => edit.change({ positions: chosen })}
      />
      <GroupChoice
        header="hr.event.locations"
        groups={groups.locations}
        idOf={({ locationId }) => locationId}
        value={invitedLocations}
        onApply={(chosen) => edit.change({ locations: chosen })}
      />
    </div>
  );
  return (
    <fieldset className="hr-event-guests">
      <legend>{text('hr.event.guests')}</legend>
      <QelCheck
        name="isCompanyWide"
        label="hr.event.companyWide"
        value={isCompanyWide}
        onChange={inviteEverybody}
      />
      {!isCompanyWide && (
        <>
          <QelLoad load={employees} header="hr.event.guestsFailed" autoId="add-event-drawer-error">
            {inviteButtons}
          </QelLoad>
          <div className="hr-event-choices">
            {people.map((one) => (
              <QelCapsule
                key={one.employeeId}
                text={one.displayName ?? one.employeeId}
                autoId={`hr.event.guest.${one.employeeId}`}
                onDismiss={() => controller.removeInvitee(one)}
              />
            ))}
            {invitedPositions.map((one) => (
              <QelCapsule
                key={`position ${one.clientPositionId}`}
                text={one.name ?? 'hr.event.position'}
                secondary={one.name && 'hr.event.position'}
                onDismiss={() =>
                  edit.change({ positions: invitedPositions.filter((other) => other !== one) })
                }
              />
            ))}
            {invitedLocations.map((one) => (
              <QelCapsule
                key={`location ${one.locationId}`}
                text={one.name ?? 'hr.event.place'}
                secondary={one.name && 'hr.event.place'}
                onDismiss={() =>
                  edit.change({ locations: invitedLocations.filter((other) => other !== one) })
                }
              />
            ))}
          </div>
        </>
      )}
    </fieldset>
  );
});

interface GroupChoiceProps<Group> {
  header: Key;
  groups: readonly Group[];
  idOf(group: Group): string;
  value: readonly Group[];
  onApply(chosen: readonly Group[]): void;
}

/** Lets the user invite all employees with the same position or location. */
function GroupChoice<Group extends { name?: string }>({
  header,
  groups,
  idOf,
  value,
  onApply,
}: GroupChoiceProps<Group>) {
  if (groups.length === 0) return null;
  const optionOf = (group: Group) => ({ id: idOf(group), displayName: group.name ?? idOf(group) });
  // Groups without employees aren't in the list, but stay invited.
  const allGroups = uniqBy([...groups, ...value], idOf);
  const groupsWith = (ids: readonly unknown[]) =>
    allGroups.filter((group) => ids.includes(idOf(group)));
  return (
    <QelOptionSelector
      multiple
      header={header}
      options={groups.map(optionOf)}
      value={value.map(optionOf)}
      launcher={<QelButton size="small" icon="cross-plus" text={header} />}
      onApply={(chosen) => onApply(groupsWith(chosen.map(({ id }) => id)))}
    />
  );
}

/** How many banners the style sheet has. Each event always has the same one. */
const bannerCount = 5;

function Details({ event }: { event: CustomEvent }) {
  const text = useText<Key>();
  const dates = useDates();
  const { eventId, eventTitle, eventLocation, eventDescription, isCompanyWide, createdBy } = event;
  const author =
    typeof createdBy === 'object'
      ? standardFormatName(createdBy.firstName, createdBy.lastName)
      : createdBy;
  return (
    <>
      <div className="hr-event-banner" data-banner={(eventId % bannerCount) + 1}>
        <QelIcon name="calendar-event" />
      </div>
      <h3>{eventTitle}</h3>
      <Facts>
        <Fact label="hr.event.day">{dates.day(dayOf(event), 'weekday')}</Fact>
        <Fact label="hr.event.location">{eventLocation}</Fact>
        <Fact label="hr.event.description">{eventDescription}</Fact>
        <Fact label="hr.event.guests">{isCompanyWide && text('hr.event.everybody')}</Fact>
        <Fact label="hr.event.createdBy">{author}</Fact>
      </Facts>
    </>
  );
}
