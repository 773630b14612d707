import { type Day, today } from '@vandrel/core/day';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { useCompany } from '@vandrel/framework/place';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { isLink } from '../actions/links';
import { actionOf, isSignature } from '../data/asked-action';
import { switches } from '../data/codes';
import { dayIn } from '../data/days';
import type { DocumentRecord } from '../data/records';
import { canReachEverybody, servedCompanyOf } from '../sharing/companies';
import { DueDaysField } from '../sharing/due-days-field';
import { NotificationFields } from '../sharing/notification-fields';
import { PlacementFields } from '../sharing/placement-fields';
import { RecipientsFields } from '../sharing/recipients-setting';
import { Setting } from '../sharing/setting';
import { isSameSharing, type Sharing } from '../sharing/sharing';
import type { Key } from '../texts/en';
import {
  canBeDue,
  canChooseNotification,
  hasPlacement,
  type ShareSettings,
  whyNotForNewWorkers,
  withValidPlacement,
} from './sharing-changes';

interface SharingFieldsProps {
  document: DocumentRecord;
  value: ShareSettings;
  savedValue: ShareSettings;
  isReadOnly?: boolean;
  autoId: string;
  onChange(shared: ShareSettings): void;
}

/** The fields for a document's readers, its due date, its place and its notification. */
export function SharingFields({
  document,
  value,
  savedValue,
  isReadOnly,
  autoId,
  onChange,
}: SharingFieldsProps) {
  const text = useText<Key>();
  const company = useCompany();
  const seesAllEmployees = canReachEverybody(company.caid);
  const change = (shared: Partial<ShareSettings>) =>
    onChange(withValidPlacement({ ...value, ...shared }, document));
  const canChoosePlacement =
    hasPlacement(document) && servedCompanyOf(company).hasOnboarding && seesAllEmployees;
  const isSignedByTwo = (document.documentSigners?.length ?? 0) > 1;
  const isDueWithoutOwnList = Number(value.daysUntilDue) > 0 && !value.placement.myDocuments;
  const changeSharing = (sharing: Sharing) => {
    const isForEveryoneNow =
      sharing.everyoneGroupId !== undefined && savedValue.sharing.everyoneGroupId === undefined;
    change({
      // The same people and groups in another order are no change.
      sharing: isSameSharing(savedValue.sharing, sharing) ? savedValue.sharing : sharing,
      reachedCount: isForEveryoneNow
        ? value.recipients.individuals.length
        : savedValue.reachedCount,
    });
  };
  const dueId = `${autoId}${isReadOnly ? '.details' : ''}.daysUntilDue`;
  return (
    <>
      <Availability document={document} autoId={`${autoId}.availability`} />
      <Setting title="documents.sharing.title" isReadOnly={isReadOnly} autoId={`${autoId}.share`}>
        <RecipientsFields
          recipients={value.recipients}
          value={value.sharing}
          savedValue={savedValue.sharing}
          canReachEverybody={seesAllEmployees}
          isForNewWorkers={canChoosePlacement && !isLink(document)}
          isReadOnly={isReadOnly}
          autoId={`${autoId}.share`}
          onChange={changeSharing}
        />
      </Setting>
      {canBeDue(document) && (
        <Setting title="documents.publish.due" isReadOnly={isReadOnly}>
          <DueDaysField
            value={value.daysUntilDue}
            disabled={isReadOnly}
            autoId={dueId}
            onChange={(daysUntilDue) => change({ daysUntilDue })}
          />
          {isSignature(actionOf(document)) && (
            <small data-vndlautoid={`${dueId}.toolTip`}>
              {text(isSignedByTwo ? 'documents.publish.dueForBoth' : 'documents.asking.daysFrom')}
            </small>
          )}
          {!isReadOnly && isDueWithoutOwnList && (
            <QelAlert
              status="WARNING"
              text="documents.share.dueElsewhere"
              autoId={`${dueId}.elsewhere`}
            />
          )}
        </Setting>
      )}
      {canChoosePlacement && (
        <PlacementFields
          value={value.placement}
          notForNewWorkers={whyNotForNewWorkers(value, document)}
          isReadOnly={isReadOnly}
          onChange={(placement) => change({ placement })}
        />
      )}
      {isSwitchedOn(switches.overrides) && canChooseNotification(value, document) && (
        <NotificationFields
          value={value.notification}
          isReadOnly={isReadOnly}
          onChange={(notification) => change({ notification })}
        />
      )}
    </>
  );
}

/** Warns the user if readers can't see the document yet, or no longer. */
function Availability({ document, autoId }: { document: DocumentRecord; autoId: string }) {
  const dates = useDates();
  const start = dayIn(document.startDate);
  const end = dayIn(document.endDate);
  if (end && end < today('UTC'))
    return (
      <QelAlert
        status="WARNING"
        text="documents.share.ended"
        args={[dates.day(end)]}
        autoId={autoId}
      />
    );
  if (!start && !end) return null;
  const days = [start, end].flatMap((day) => (day ? dates.day(day) : []));
  return (
    <QelAlert status="INFORMATION" text={periodTextFor(start, end)} args={days} autoId={autoId} />
  );
}

function periodTextFor(start?: Day, end?: Day): Key {
  if (start && end) return 'documents.share.between';
  return end ? 'documents.share.until' : 'documents.share.from';
}
