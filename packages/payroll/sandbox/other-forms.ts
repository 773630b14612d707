import type { AnswerReshaper } from '@vandrel/sandbox/other-forms';
import { isEqual, isNil, isPlainObject, mapValues } from 'es-toolkit';
import type {
  Answer,
  CheckRecord,
  ClientOrganization,
  OrganizationRecord,
  PayComponentKind,
} from '../src/records/records';

export const hiddenFigure = null;

/** Returns a function that changes each record of a response, starting with the innermost. */
const eachRecord = (changeRecord: (record: Record<string, any>) => unknown) => {
  const changeAll = (value: unknown): unknown => {
    if (Array.isArray(value)) return value.map(changeAll);
    if (!isPlainObject(value)) return value;
    return changeRecord(mapValues(value as Record<string, unknown>, changeAll));
  };
  return changeAll;
};

/** Returns a check whose lines are in a separate list for each kind. */
function withLinesByKind({ payComponents, ...check }: CheckRecord) {
  const linesOf = (wanted: PayComponentKind) =>
    (payComponents ?? [])
      .filter(({ kind }) => kind === wanted)
      .map(({ kind: _kind, clientPayCompId, ...line }) => ({
        ...line,
        clientPayComponentID: { entityKey: clientPayCompId },
      }));
  return {
    ...check,
    addsToPayEarnings: linesOf('earning'),
    otherItemEarnings: linesOf('otherItem'),
    deductions: linesOf('deduction'),
  };
}
const withSeparateLists = eachRecord((record) =>
  'checkSequenceNumber' in record ? withLinesByKind(record as CheckRecord) : record,
);

/** The statuses in the order of their numbers. Some services send a number with a name. */
const statuses = ['INITIAL', 'ENTRY', 'SUBMITTED', 'RELEASED'];
const unscheduled = { id: 1009, value: 'FREQUENCY_UNDEFINED', name: '' };
const withNumberedStatus = eachRecord(({ payPeriodStatusType: type, ...record }) =>
  type
    ? {
        ...record,
        frequencyType: record['frequencyType'] ?? unscheduled,
        payPeriodStatusType: { id: 1001 + statuses.indexOf(type.id), convertedValue: type.id },
      }
    : record,
);

/** Returns a full table entry instead of a name, with a description for people. */
const tableEntry = (name: string) => ({
  id: 1001,
  value: name.toUpperCase(),
  name: `As people say: ${name}`,
});
const withTableEntries = eachRecord((record) => {
  const {
    employmentStatusType: status,
    wireTransferType: wire,
    regulationType: tax,
    state,
  } = record;
  return {
    ...record,
    ...(status?.name && { employmentStatusType: tableEntry(status.name) }),
    ...(wire?.name && { wireTransferType: tableEntry(wire.name) }),
    ...(tax && state && { state: tableEntry(state) }),
  };
});

/** Converts records to lists of attributes. Hidden figures are marked on the attribute itself. */
const asAttributes = eachRecord(({ masked = [], ...record }) => {
  if ('ns' in record) return record;
  const attributes = Object.entries(record).map(([name, value]) =>
    masked.includes(name) ? { name, value: 0, partialMaskType: 1 } : { name, value },
  );
  return { ns: 'com.vandrel.payroll.dto.Answer', attrs: attributes };
});

/** A date in the format in which it is sent. */
interface SentDay {
  year: number;
  month: number;
  date: number;
}
const dayOf = ({ year, month, date }: SentDay) =>
  [year, month, date].map((part) => `${part}`.padStart(2, '0')).join('-');

/** Returns a pay period in the format for the dashboard. */
const dashboardPayPeriod = ({
  primaryId,
  payPeriodStatusType,
  frequencyType,
  startDate,
  endDate,
  checkDate,
  ...payPeriod
}: any) => ({
  ...payPeriod,
  payPeriodId: primaryId.entityKey,
  payPeriodStatusId: payPeriodStatusType.id,
  ...(frequencyType && { frequencyId: frequencyType.id, frequency: frequencyType.name }),
  startDate: dayOf(startDate),
  endDate: dayOf(endDate),
  checkDate: dayOf(checkDate),
});

const renamedOrganization = ({
  id,
  name,
  path,
  hasChildren,
}: OrganizationRecord): ClientOrganization & { hasChildren: boolean } => ({
  organizationId: id,
  shortName: name,
  fullOrganizationPath: path,
  hasChildren,
});

/** Lists whose rows also have other field names. */
const renameByAddress: Readonly<Record<string, (rows: any) => unknown>> = {
  'GET /payroll-rem/payperiods': (rows: object[]) =>
    rows.map((one) => ('primaryId' in one ? dashboardPayPeriod(one) : one)),
  'GET /payroll-rem/organizations': (rows) =>
    Array.isArray(rows) ? { organizations: rows.map(renamedOrganization) } : rows,
};

/** Changes for which the response may only say that they are done. */
const changesWithoutData = new RegExp(
  `^POST /(${[
    'payroll-rem/(earningslayouts|filtergroups|clientpreferences|payentrypreferences/save)',
    'payroll-rem/(checks/[^/]+/delete|payees/[^/]+/add|payperiods/[^/]+/change|quickpayroll/paystandard/[^/]+)',
    'intelligentpayroll-rem/invoicepayment/[^/]+',
  ].join('|')})$`,
);
const isEmptyValue = (value: unknown) => isNil(value) || isEqual(value, { payPeriods: null });

/**
 * Converts the responses to another format that services may use. Envelopes stay, but empty values
 * are omitted.
 */
export const reshapePayrollAnswer: AnswerReshaper = (answer, address) => {
  if (!isPlainObject(answer)) return answer;
  const isLeftOut = (value: unknown) => isEmptyValue(value) || changesWithoutData.test(address);
  if ('content' in answer)
    return isLeftOut(answer['content']) ? { metadata: { status: 'OK' } } : answer;
  const { data, messages, ...others } = answer as Partial<Answer>;
  const envelope = {
    ...others,
    messages: [{ messageId: '200 OK', messageText: '' }, ...(messages ?? [])],
  };
  if (isLeftOut(data)) return envelope;
  const renamed = renameByAddress[address]?.(data) ?? data;
  const reshaped = withTableEntries(withSeparateLists(withNumberedStatus(renamed)));
  return { ...envelope, data: asAttributes(reshaped) };
};
