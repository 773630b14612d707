import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { displayTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { RequestStatus } from '../../tasks/request-status';
import { nameOf } from '../environment';
import { Hours } from '../hours';
import type { DayOff, TimeOffGroup } from '../month-days';
import { BuyoutTag } from '../requests/buyout-tag';
import type { Key } from '../texts/en';

const textPrefix = 'vandrel.app.time.admin.timeOff';

/** Returns for example "Marisol Alvarez", or "Vacation (3)" for several employees. */
export const groupTitle = ({ requests, payTypeName }: TimeOffGroup): string =>
  requests.length > 1 ? `${payTypeName} (${requests.length})`.trim() : nameOf(requests[0]!);

interface DayRequestsProps {
  groups: readonly TimeOffGroup[];
  preference: TimePreference;
  onOpen(request: DayOff): void;
}

/**
 * Lists who is off on one day, by type of time off. Time off that was entered in a time card has no
 * request, so it can't be opened.
 */
export function DayRequests({ groups, preference, onOpen }: DayRequestsProps) {
  const text = useText<Key>();
  if (groups.length === 0) return <QelEmptyStateMessage title={`${textPrefix}.nobody`} />;
  return groups.map((group) => (
    <QelCard
      key={group.requests[0]!.TimeOffRequestDetailID}
      header={group.payTypeName}
      className="days-off-type"
    >
      <QelCardList>
        {group.requests.map((request) => (
          <QelRow
            key={request.TimeOffRequestDetailID}
            onOpen={request.StatusType === 'NonWork' ? undefined : () => onOpen(request)}
            autoId={`timeOff.day.${request.TimeOffRequestDetailID}`}
          >
            <span className="days-off-about">
              <strong>{nameOf(request)}</strong>
              <small>
                <Hours seconds={request.DurationSeconds} preference={preference} />
                {!request.IsBuyoutRequest &&
                  request.StartDateTime &&
                  `, ${text(`${textPrefix}.from`, displayTime(request.StartDateTime, preference))}`}
              </small>
            </span>
            {request.IsBuyoutRequest && <BuyoutTag />}
            <RequestStatus status={request.StatusType} />
          </QelRow>
        ))}
      </QelCardList>
    </QelCard>
  ));
}
