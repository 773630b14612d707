import { addDays, daysFrom } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type {
  PunchAuditData,
  TimeCardHistoryItem,
  TimeCardHistoryRowData,
} from '../../src/admin-time-card/admin-time-card';
import {
  jobCostingLevel,
  laborDistributionLevel,
  punchSources,
  type TransactionSource,
  transactionSources,
} from '../../src/codes/codes';
import type { Punch, TimeBook } from '../book';
import type { RequestContext } from '../handlers';
import { nameOfUser } from '../people/administrators';
import { storedPerBook } from '../stored-per-book';

/** How many days before and after today are searched. Older days are closed. */
export const historyReachDays = 130;

interface Change extends TimeCardHistoryItem, TimeCardHistoryRowData {
  /** The id of the punch or time off. */
  entryId: number;
}
const changesOf = storedPerBook((): Change[] => []);

const roles: Partial<Record<RequestContext['user']['kind'], TimeCardHistoryRowData['RoleInfo']>> = {
  supervisor: 'MANAGER',
  staff: 'SYSTEM_ADMINISTRATOR',
};

export function recordEntryChange(
  context: RequestContext,
  person: Person,
  change: {
    entryId: number;
    before: PunchAuditData | null;
    after: PunchAuditData | null;
    note: string;
  },
): void {
  const { book, user } = context;
  const { entryId, before, after, note } = change;
  const editOrDelete = after ? 'Edit' : 'Delete';
  changesOf(book, person.weid).push({
    entryId,
    AuditTrailID: book.newId(),
    ActionDate: book.wallClock(book.now),
    ActionType: before ? editOrDelete : 'Add',
    ActionSource: transactionSources.WEB,
    RoleInfo: roles[user.kind] ?? 'ADMINISTRATOR',
    ActionBy: nameOfUser(user),
    AuditData: { DataBeforeAction: before, DataAfterAction: after },
    Note: note,
  });
}

/** Returns the recorded members of a punch, without its approvals. */
export function auditOf(
  punch: Punch,
  book: TimeBook,
): Omit<PunchAuditData, 'SupervisorApproved' | 'EmployeeApproved'> {
  const { laborLevels } = book;
  const { LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID } = punch;
  const names = [
    laborLevels.pathTo(LaborLevelDetailID).at(-1)?.DetailName,
    laborLevels.nameOf(jobCostingLevel, JobCostingDetailID),
    laborLevels.nameOf(laborDistributionLevel, LaborDistributionDetailID),
  ];
  return {
    TransactionDateTime: book.wallClock(punch.at),
    TransactionType: punch.type,
    PayType: '',
    LaborLevelDetails: names.flatMap((name) => name || []),
  };
}

const { EMPLOYEE_DASHBOARD, EMPLOYEE_STAGE, TIME_CLOCK, PHONE_CALL } = punchSources;
const sources: Partial<Record<Punch['source'], TransactionSource>> = {
  [EMPLOYEE_DASHBOARD]: transactionSources.WEB,
  [EMPLOYEE_STAGE]: transactionSources.WEB,
  [TIME_CLOCK]: transactionSources.HARDWARE,
  [PHONE_CALL]: transactionSources.IVR,
};

/**
 * Returns the history, latest change first. Normal punches aren't recorded as changes. Their entry
 * is made from the punch itself.
 */
export function historyOf(
  person: Person,
  book: TimeBook,
  isIncluded: (change: { entryId: number; AuditTrailID: number }) => boolean,
): Change[] {
  const changes = changesOf(book, person.weid);
  const days = daysFrom(
    addDays(book.today, -historyReachDays),
    addDays(book.today, historyReachDays),
  );
  const punches = days
    .flatMap((day) => book.shiftsOf(person, day))
    .flatMap((shift) => shift.punches)
    .filter(({ id }) => isIncluded({ entryId: id, AuditTrailID: id }));
  const normalPunches = punches.filter(
    ({ id }) => !changes.some((one) => one.entryId === id && one.ActionType === 'Add'),
  );
  const firstEntries = normalPunches.map((punch): Change => {
    const firstChange = changes.find((one) => one.entryId === punch.id);
    const data = firstChange?.AuditData?.DataBeforeAction ?? {
      ...auditOf(punch, book),
      SupervisorApproved: false,
      EmployeeApproved: false,
    };
    return {
      entryId: punch.id,
      AuditTrailID: punch.id,
      ActionDate: data.TransactionDateTime,
      ActionType: 'Add',
      ActionSource: sources[punch.source] ?? transactionSources.TIME_CARD_ENGINE,
      RoleInfo: 'EMPLOYEE',
      ActionBy: `${person.firstName} ${person.lastName}`,
      AuditData: { DataBeforeAction: null, DataAfterAction: data },
      Note: punch.note ?? '',
    };
  });
  return [...firstEntries, ...changes.filter(isIncluded)].reverse();
}
