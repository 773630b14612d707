import '../person/person.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { tracked } from '@vandrel/framework/tracking';
import { nameOf, type Person } from '@vandrel/people/person';
import type { PersonalChangeRequest } from '@vandrel/people/records';
import { quon } from '@vandrel/quon/quon';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { useEffect, useId } from 'react';
import type { Key } from '../texts/en';
import { PersonalController } from './personal-controller';
import type { RecordPart } from './personal-drawer';
import { datesOf, type PersonalRecord, recordOnDate } from './personal-record';
import {
  AddressSection,
  AvatarSection,
  ChangesSection,
  ContactSection,
  PersonalSection,
  PersonalSectionsContext,
} from './personal-sections';

const autoId = 'vandrel.peopleWeb.personalView';
const avatarManagement = 'vandrel.app.party.adminPartyDrawer.avatarManagement';
/** Fired to open the drawer for the picture. Other applications can handle it as well. */
const openAvatarManagement = 'vandrel.app.party.adminPartyDrawer.openAvatarManagement';

export interface PersonalViewProps {
  person: Person;
  /** False if the user sees their own data. */
  isAdminMode?: boolean;
  canChange: boolean;
}

/** A person's data as it is today, or the changes of another date. */
export const PeoplePersonalView = observer(function PeoplePersonalView({
  person,
  isAdminMode = false,
  canChange,
}: PersonalViewProps) {
  const { key, names } = person;
  const personal = useController(() => new PersonalController(key, isAdminMode));
  // Only workers have pictures, not people with just a user account.
  const canUpdatePicture = canChange && person.worker !== undefined && !isStaff();
  useEffect(() => {
    if (!canUpdatePicture) return;
    return quon.bus.on(
      openAvatarManagement,
      (requested = person) => requested === person && openDrawer(avatarManagement, { person }),
    );
  }, [person, canUpdatePicture]);
  return (
    <QelLoad
      load={personal.load}
      skeleton={
        <QelSkeleton rows={9} className="zrt-container" autoId={`${autoId}.loading-bars`} />
      }
    >
      {(known) => {
        const record = personal.recordOnChosenDate(known);
        const { changeRequest, todaySelected, selectedPersonal } = record;
        const { rights } = known;
        const open = (part: RecordPart) =>
          openDrawer('vandrel.app.party.drawer.personal', {
            person: key,
            name: isAdminMode ? nameOf(names) : undefined,
            record: recordOnDate(record, record.today),
            rights,
            part,
          });
        const edit = canChange && selectedPersonal.worker && !changeRequest ? open : undefined;
        return (
          <PersonalSectionsContext value={{ ...known, record, isAdminMode, edit }}>
            <div className="people-record" data-testid={autoId}>
              {changeRequest && (
                <AwaitingApproval
                  onView={() => {
                    const { mayApprove = rights.people.enableFull } = changeRequest;
                    openDrawer('vandrel.app.party.drawer.approval', {
                      person,
                      request: { ...changeRequest, mayApprove },
                    });
                  }}
                  onEdit={
                    canChange && changeRequest.mayReplace
                      ? () => open(partOf(changeRequest))
                      : undefined
                  }
                />
              )}
              <DateSelector record={record} onChange={personal.chooseDate} />
              {todaySelected ? (
                <>
                  <AvatarSection
                    onUpdate={
                      canUpdatePicture
                        ? () => void tracked(() => quon.bus.fire(openAvatarManagement, person))
                        : undefined
                    }
                  />
                  <PersonalSection />
                  <AddressSection />
                  <ContactSection />
                </>
              ) : (
                <ChangesSection />
              )}
            </div>
          </PersonalSectionsContext>
        );
      }}
    </QelLoad>
  );
});

const partOf = ({ wished = {} }: PersonalChangeRequest): RecordPart =>
  wished.address || wished.deliveryAddress ? 'address' : 'personal';

interface AwaitingApprovalProps {
  onView(): void;
  /** Missing if the user didn't request the change. */
  onEdit?(): void;
}

function AwaitingApproval({ onView, onEdit }: AwaitingApprovalProps) {
  return (
    <QelAlert
      status="INFORMATION"
      text={onEdit ? 'people.approval.own' : 'people.approval.waiting'}
      autoId={`${autoId}.readonly.awaitingApprovalsBanner`}
    >
      <div className="people-actions">
        <QelButton
          size="small"
          text="people.approval.view"
          autoId={`${autoId}.readonly.awaitingApprovalsBanner.viewRequestDetailsButton`}
          onClick={onView}
        />
        {onEdit && <QelButton size="small" text="people.approval.edit" onClick={onEdit} />}
      </div>
    </QelAlert>
  );
}

/** The field that selects a date. Hidden if the data has never changed. */
function DateSelector({
  record,
  onChange,
}: {
  record: PersonalRecord;
  onChange(date: string): void;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const id = useId();
  const banner = `${autoId}.readonly.effectivityBanner`;
  const days = datesOf(record);
  if (!record.workerEffectivity || days.length < 2) return null;
  return (
    <ZrtInputContainer data-layout="horizontal" data-testid={`${banner}.Container`}>
      <label slot="label" htmlFor={id} data-testid={`${banner}.Header`}>
        {text('people.history.date')}
      </label>
      <select
        id={id}
        form=""
        value={record.selectedDate}
        data-testid={`${banner}.DateSelector`}
        onChange={({ target }) => onChange(target.value)}
      >
        {days.map((day) => (
          <option key={day} value={day}>
            {day === record.today
              ? text('people.history.today')
              : text('people.history.changes', dates.day(day))}
          </option>
        ))}
      </select>
    </ZrtInputContainer>
  );
}
