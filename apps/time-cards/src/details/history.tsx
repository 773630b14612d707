import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import type {
  PunchAuditData,
  TimeCardHistoryItem,
  TimeCardHistoryRowData,
} from '@vandrel/time/admin-time-card';
import { dayIn, displayTime } from '@vandrel/time/clock';
import { transactionSources } from '@vandrel/time/codes';
import type { TimePreference, UserId } from '@vandrel/time/records';
import { isEqual, memoize } from 'es-toolkit';
import { useState } from 'react';
import { type PunchTextKey, punchName } from './punch-names';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.history';
const testIdPrefix = 'vandrel.app.time.timecard.history';

export interface HistoryDialogData {
  account: TimeAccount;
  preference: TimePreference;
  userID: UserId;
  timeSlicePostID: number;
  /** The ids of the in punch and the out punch. */
  timeSlicePreIDs: number[];
  title: string;
}

export const showHistory = (data: HistoryDialogData): Promise<unknown> =>
  openDialog(HistoryDialog, data, { width: 560, showClose: true });

function historyOf({ account, userID, timeSlicePostID, timeSlicePreIDs }: HistoryDialogData) {
  const changes = new Load(async () => {
    const { TimeCardHistory = [] } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_HISTORY', {
      userID,
      timeSlicePostID,
      timeSlicePreIDs,
    });
    return TimeCardHistory;
  });
  const detail = memoize((auditTrailID: number): Load<TimeCardHistoryRowData> => {
    const load = new Load(() =>
      account.call('ADMIN.TIMECARD.GET_TIMECARD_HISTORY_DETAILS', { userID, auditTrailID }),
    );
    void load.clearAndLoad();
    return load;
  });
  return { changes, detail, connect: () => changes.start() };
}

/** Shows every change of an entry, the latest first and expanded. */
function HistoryDialog({ data }: DialogProps<HistoryDialogData>) {
  const text = useText<Key>();
  const { changes, detail } = useController(() => historyOf(data));
  return (
    <DialogFrame title={text(`${textPrefix}.title`, data.title)} testId={testIdPrefix}>
      <QelLoad load={changes}>
        {(all) =>
          all.length === 0 ? (
            <QelEmptyStateMessage icon="no-search-results" title={`${textPrefix}.none`} />
          ) : (
            <ol className="card-history">
              {all.map((change, index) => (
                <Change
                  key={change.AuditTrailID}
                  change={change}
                  isFirst={index === 0}
                  detail={detail}
                  preference={data.preference}
                />
              ))}
            </ol>
          )
        }
      </QelLoad>
    </DialogFrame>
  );
}

const sources: Readonly<Record<number, Key>> = {
  [transactionSources.TIME_CARD_ENGINE]: `${textPrefix}.source.timeCard`,
  [transactionSources.WEB]: `${textPrefix}.source.web`,
  [transactionSources.HARDWARE]: `${textPrefix}.source.clock`,
  [transactionSources.MOBILE]: `${textPrefix}.source.mobile`,
  [transactionSources.IMPORT]: `${textPrefix}.source.import`,
};
const kinds: Readonly<Record<NonNullable<TimeCardHistoryItem['ActionType']>, Key>> = {
  Add: `${textPrefix}.added`,
  Edit: `${textPrefix}.edited`,
  Delete: `${textPrefix}.deleted`,
};

interface ChangeProps {
  change: TimeCardHistoryItem;
  isFirst: boolean;
  detail(id: number): Load<TimeCardHistoryRowData>;
  preference: TimePreference;
}

function Change({ change, isFirst, detail, preference }: ChangeProps) {
  const text = useText<Key>();
  const dates = useDates();
  const [isOpen, setIsOpen] = useState(isFirst);
  const { AuditTrailID, ActionDate, ActionType = 'Edit', ActionSource = -1 } = change;
  const source = sources[ActionSource];
  return (
    <li>
      <details open={isOpen} onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}>
        <summary>
          <strong>{text(kinds[ActionType] ?? kinds.Edit)}</strong>
          <span data-testid={`${testIdPrefix}.changedon.actiondate.${AuditTrailID}`}>
            {dates.day(dayIn(ActionDate), 'medium')}, {displayTime(ActionDate, preference)}
          </span>
          {source && (
            <small data-testid={`${testIdPrefix}.changedon.sourcestype.${AuditTrailID}`}>
              {text(source)}
            </small>
          )}
        </summary>
        {isOpen && (
          <QelLoad load={detail(AuditTrailID)}>
            {(data) => (
              <Detail
                data={data}
                id={AuditTrailID}
                isEdit={ActionType === 'Edit'}
                preference={preference}
              />
            )}
          </QelLoad>
        )}
      </details>
    </li>
  );
}

const roles: Readonly<Record<NonNullable<TimeCardHistoryRowData['RoleInfo']>, Key>> = {
  SYSTEM_ADMINISTRATOR: `${textPrefix}.role.system`,
  ADMINISTRATOR: `${textPrefix}.role.administrator`,
  MANAGER: `${textPrefix}.role.manager`,
  EMPLOYEE: `${textPrefix}.role.employee`,
};

interface DetailProps {
  data: TimeCardHistoryRowData;
  id: number;
  isEdit: boolean;
  preference: TimePreference;
}

function Detail({ data, id, isEdit, preference }: DetailProps) {
  const text = useText<Key | PunchTextKey>();
  const dates = useDates();
  const { RoleInfo, ActionBy, AuditData, Note } = data;
  const { DataBeforeAction: before, DataAfterAction: after } = AuditData ?? {};
  const role = RoleInfo && roles[RoleInfo] && text(roles[RoleInfo]);
  // True if the day has changed. The time can still be the same.
  const hasMoved = dayIn(before?.TransactionDateTime) !== dayIn(after?.TransactionDateTime);
  const changedText = (side: PunchAuditData | null | undefined) => {
    if (!before || !after || !side || isEqual(before, after)) return '—';
    const dayText = hasMoved && dates.day(dayIn(side.TransactionDateTime), 'shortWeekday');
    const changes = changedValues(side, { before, after, preference, text });
    return [dayText, ...changes].filter(Boolean).join(' · ');
  };
  return (
    <Facts>
      <Fact label={`${textPrefix}.by`}>
        <span data-testid={`${testIdPrefix}.changesmadeby.${id}`}>
          {/* The firm's own staff aren't named. */}
          {RoleInfo === 'SYSTEM_ADMINISTRATOR'
            ? role
            : [ActionBy, role && `(${role})`].filter(Boolean).join(' ')}
        </span>
      </Fact>
      {isEdit && (
        <Fact label={`${textPrefix}.before`}>
          <span data-testid={`${testIdPrefix}.transactiontype.Before.${id}`}>
            {changedText(before)}
          </span>
        </Fact>
      )}
      {isEdit && (
        <Fact label={`${textPrefix}.after`}>
          <span data-testid={`${testIdPrefix}.transactiontype.After.${id}`}>
            {changedText(after)}
          </span>
        </Fact>
      )}
      <Fact label={`${textPrefix}.note`}>{Note}</Fact>
    </Facts>
  );
}

interface Comparison {
  before: PunchAuditData;
  after: PunchAuditData;
  preference: TimePreference;
  text(key: Key | PunchTextKey): string;
}

/**
 * Returns the texts for one side of a change. Time, type and approvals appear only if they differ.
 * If the type and the time differ, only the type appears. The work details always appear.
 */
function changedValues(
  side: PunchAuditData,
  { before, after, preference, text }: Comparison,
): readonly (string | false | null | undefined)[] {
  const differs = (name: keyof PunchAuditData) => !isEqual(before[name], after[name]);
  const type = punchName(side.TransactionType);
  const changedType = differs('TransactionType') && type && text(type);
  const changedTime =
    differs('TransactionDateTime') && displayTime(side.TransactionDateTime, preference);
  return [
    changedType || changedTime,
    side.PayType,
    ...(side.LaborLevelDetails ?? []),
    differs('SupervisorApproved') &&
      text(
        side.SupervisorApproved
          ? `${textPrefix}.managerApproved`
          : `${textPrefix}.managerNotApproved`,
      ),
    differs('EmployeeApproved') &&
      text(
        side.EmployeeApproved
          ? `${textPrefix}.employeeApproved`
          : `${textPrefix}.employeeNotApproved`,
      ),
  ];
}
