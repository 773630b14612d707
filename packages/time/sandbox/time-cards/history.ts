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
import { oncePerBook } from '../once-per-book';
import { nameOfUser } from '../people/administrators';

/** How many days before and after today are searched. Older days are closed. */
export const historyReachDays = 130;

interface Change extends TimeCardHistoryItem, TimeCardHistoryRowData {
  /** The id of the punch or time off. */
  entryId: number;
}
const changesOf = oncePerBook((): Change[] => []);

const roles: Partial<Record<RequestContext['user']['kind'], TimeCardHistoryRowData['RoleInfo']>> = {
  supervisor: 'MANAGER',
  staff: 'SYSTEM_ADMINISTRATOR',
};

export function recordEntryChange(
  who: RequestContext,
  person: Person,
  entryId: number,
  before: PunchAuditData | null,
  after: PunchAuditData | null,
  text: string,
): void {
  const { book, user } = who;
  changesOf(book, person.weid).push({
    entryId,
    AuditTrailID: book.newId(),
    ActionDate: book.wallClock(book.now),
    ActionType: !before ? 'Add' : after ? 'Edit' : 'Delete',
    ActionSource: transactionSources.WEB,
    RoleInfo: roles[user.kind] ?? 'ADMINISTRATOR',
    ActionBy: nameOfUser(user),
    AuditData: { DataBeforeAction: before, DataAfterAction: after },
    Note: text,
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
  isMeant: (change: { entryId: number; AuditTrailID: number }) => boolean,
): Change[] {
  const changes = changesOf(book, person.weid);
  const punches = daysFrom(
    addDays(book.today, -historyReachDays),
    addDays(book.today, historyReachDays),
  ).flatMap((day) =>
    book
      .shiftsOf(person, day)
      .flatMap((shift) =>
        shift.punches.filter(({ id }) => isMeant({ entryId: id, AuditTrailID: id })),
      ),
  );
  const own = punches.filter(
    ({ id }) => !changes.some((one) => one.entryId === id && one.ActionType === 'Add'),
  );
  const made = own.map((punch): Change => {
    const first = changes.find((one) => one.entryId === punch.id)?.AuditData?.DataBeforeAction;
    const data = first ?? {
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
  return [...made, ...changes.filter(isMeant)].reverse();
}
