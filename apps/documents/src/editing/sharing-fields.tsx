import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelField } from '@vandrel/framework/kit/field';
import { usePlace } from '@vandrel/framework/place';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { switches } from '../data/codes';
import { dayIn } from '../data/days';
import type { DocumentRecord } from '../data/records';
import { dealsWithAll, servedAs } from '../sharing/companies';
import { NotificationFields } from '../sharing/notification-fields';
import { PlacementFields } from '../sharing/placement-fields';
import { Setting } from '../sharing/setting';
import { isSameSharing } from '../sharing/sharing';
import { Recipients } from '../sharing/sharing-menu';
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
  const company = usePlace().company!;
  const areAllTheirs = dealsWithAll(company.caid);
  const change = (shared: Partial<Shared>) => onChange(inPlace({ ...value, ...shared }, document));
  return (
    <>
      <Availability document={document} autoId={`${autoId}.availability`} />
      <Setting title="documents.sharing.title" isClosed={isClosed} autoId={`${autoId}.share`}>
        <Recipients
          recipients={value.recipients}
          value={value.sharing}
          before={before.sharing}
          dealsWithAll={areAllTheirs}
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
        <QelField
          name="daysUntilDue"
          label="documents.asking.days"
          className="documents-due"
          value={value.daysUntilDue}
          disabled={isClosed}
          autoId={`${autoId}${isClosed ? '.details' : ''}.daysUntilDue`}
          onChange={(days) => change({ daysUntilDue: days.replace(/\D/g, '') })}
        >
          {(control) => <input {...control} inputMode="numeric" maxLength={3} />}
        </QelField>
      )}
      {hasPlace(document) && servedAs(company).hasOnboarding && areAllTheirs && (
        <PlacementFields
          value={value.placement}
          notForNewWorkers={whyNotForNewWorkers(value, document)}
          isClosed={isClosed}
          onChange={(placement) => change({ placement })}
        />
      )}
      {inject(FeatureSwitchService).isActive(switches.overrides) && canChooseNotification(value, document) && (
        <NotificationFields value={value.notification} isClosed={isClosed} onChange={(notification) => change({ notification })} />
      )}
    </>
  );
}

/** Whoever shares what nobody finds yet, or any more, would wonder why. */
function Availability({ document, autoId }: { document: DocumentRecord; autoId: string }) {
  const dates = useDates();
  const [start, end] = [dayIn(document.startDate), dayIn(document.endDate)];
  if (document.status === 'UPCOMING' && start)
    return <QelAlert status="INFORMATION" text="documents.share.upcoming" args={[dates.day(start)]} autoId={autoId} />;
  if (!end) return null;
  const isOver = document.status === 'ENDED';
  return (
    <QelAlert
      status={isOver ? 'WARNING' : 'INFORMATION'}
      text={isOver ? 'documents.share.ended' : 'documents.share.until'}
      args={[dates.day(end)]}
      autoId={autoId}
    />
  );
}
