import { today } from '@vandrel/core/day';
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
import { dealsWithAll, servedAs } from '../sharing/companies';
import { DueDaysField } from '../sharing/due-days-field';
import { NotificationFields } from '../sharing/notification-fields';
import { PlacementFields } from '../sharing/placement-fields';
import { Setting } from '../sharing/setting';
import { isSameSharing } from '../sharing/sharing';
import { Recipients } from '../sharing/sharing-menu';
import type { Key } from '../texts/en';
import { canBeDue, canChooseNotification, hasPlace, inPlace, type Shared, whyNotForNewWorkers } from './sharing-changes';

interface SharingFieldsProps {
  document: DocumentRecord;
  value: Shared;
  /** As it is kept so far. */
  before: Shared;
  /** It is only shown. */
  isClosed?: boolean;
  autoId: string;
  onChange(shared: Shared): void;
}

/** Whom a document is for, and on which terms. */
export function SharingFields({ document, value, before, isClosed, autoId, onChange }: SharingFieldsProps) {
  const text = useText<Key>();
  const company = useCompany();
  const areAllTheirs = dealsWithAll(company.caid);
  const change = (shared: Partial<Shared>) => onChange(inPlace({ ...value, ...shared }, document));
  const hasPlacement = hasPlace(document) && servedAs(company).hasOnboarding && areAllTheirs;
  const dueId = `${autoId}${isClosed ? '.details' : ''}.daysUntilDue`;
  return (
    <>
      <Availability document={document} autoId={`${autoId}.availability`} />
      <Setting title="documents.sharing.title" isClosed={isClosed} autoId={`${autoId}.share`}>
        <Recipients
          recipients={value.recipients}
          value={value.sharing}
          before={before.sharing}
          dealsWithAll={areAllTheirs}
          isForNewWorkers={hasPlacement && !isLink(document)}
          isClosed={isClosed}
          autoId={`${autoId}.share`}
          onChange={(sharing) =>
            change({
              // In whatever order they were chosen.
              sharing: isSameSharing(before.sharing, sharing) ? before.sharing : sharing,
              reached: sharing.everyone && !before.sharing.everyone ? value.recipients.individuals.length : before.reached,
            })
          }
        />
      </Setting>
      {canBeDue(document) && (
        <Setting title="documents.publish.due" isClosed={isClosed}>
          <DueDaysField
            value={value.daysUntilDue}
            disabled={isClosed}
            autoId={dueId}
            onChange={(daysUntilDue) => change({ daysUntilDue })}
          />
          {isSignature(actionOf(document)) && (
            <small data-vndlautoid={`${dueId}.toolTip`}>
              {text((document.documentSigners?.length ?? 0) > 1 ? 'documents.publish.dueForBoth' : 'documents.asking.daysFrom')}
            </small>
          )}
          {!isClosed && Number(value.daysUntilDue) > 0 && !value.placement.myDocuments && (
            <QelAlert status="WARNING" text="documents.share.dueElsewhere" autoId={`${dueId}.elsewhere`} />
          )}
        </Setting>
      )}
      {hasPlacement && (
        <PlacementFields
          value={value.placement}
          notForNewWorkers={whyNotForNewWorkers(value, document)}
          isClosed={isClosed}
          onChange={(placement) => change({ placement })}
        />
      )}
      {isSwitchedOn(switches.overrides) && canChooseNotification(value, document) && (
        <NotificationFields value={value.notification} isClosed={isClosed} onChange={(notification) => change({ notification })} />
      )}
    </>
  );
}

/** Whoever shares what nobody finds yet, or any more, would wonder why. */
function Availability({ document, autoId }: { document: DocumentRecord; autoId: string }) {
  const dates = useDates();
  const start = dayIn(document.startDate);
  const end = dayIn(document.endDate);
  if (end && end < today('UTC')) return <QelAlert status="WARNING" text="documents.share.ended" args={[dates.day(end)]} autoId={autoId} />;
  const days = [start, end].flatMap((day) => (day ? dates.day(day) : []));
  const text = start && end ? 'documents.share.between' : end ? 'documents.share.until' : 'documents.share.from';
  return days.length > 0 && <QelAlert status="INFORMATION" text={text} args={days} autoId={autoId} />;
}
