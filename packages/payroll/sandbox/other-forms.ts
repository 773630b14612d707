import type { AnswerReshaper } from '@vandrel/sandbox/other-forms';
import { isEqual, isNil, isPlainObject, mapValues } from 'es-toolkit';
import type { Answer, CheckRecord, ClientOrganization, OrganizationRecord, PayComponentKind } from '../src/records/records';

export const hiddenFigure = null;

/** Changes each record of an answer, the innermost first. */
const eachRecord = (change: (record: Record<string, any>) => unknown) =>
  function changed(value: unknown): unknown {
    if (Array.isArray(value)) return value.map(changed);
    return isPlainObject(value) ? change(mapValues(value as Record<string, unknown>, changed)) : value;
  };

/** The lines of a check in a list for each kind. */
function byKind({ payComponents, ...check }: CheckRecord) {
  const linesOf = (wanted: PayComponentKind) =>
    (payComponents ?? [])
      .filter(({ kind }) => kind === wanted)
      .map(({ kind: _kind, clientPayCompId, ...line }) => ({ ...line, clientPayComponentID: { entityKey: clientPayCompId } }));
  return { ...check, addsToPayEarnings: linesOf('earning'), otherItemEarnings: linesOf('otherItem'), deductions: linesOf('deduction') };
}
const withLists = eachRecord((record) => ('checkSequenceNumber' in record ? byKind(record as CheckRecord) : record));

/** Numbers for what has a name beside it. */
const statuses = ['INITIAL', 'ENTRY', 'SUBMITTED', 'RELEASED'];
const unscheduled = { id: 1009, value: 'FREQUENCY_UNDEFINED', name: '' };
const numberedStatus = eachRecord(({ payPeriodStatusType: type, ...record }) =>
  type
    ? {
        ...record,
        frequencyType: record['frequencyType'] ?? unscheduled,
        payPeriodStatusType: { id: 1001 + statuses.indexOf(type.id), convertedValue: type.id },
      }
    : record,
);

/** A whole entry of the service's tables, with a wording for people, in place of a name. */
const entry = (name: string) => ({ id: 1001, value: name.toUpperCase(), name: `As people say: ${name}` });
const withEntries = eachRecord((record) => {
  const { employmentStatusType: status, wireTransferType: wire, regulationType: tax, state } = record;
  return {
    ...record,
    ...(status?.name && { employmentStatusType: entry(status.name) }),
    ...(wire?.name && { wireTransferType: entry(wire.name) }),
    ...(tax && state && { state: entry(state) }),
  };
});

/** Figures are named as masked where they stand: a line has no list of them. */
const asAttributes = eachRecord(({ masked = [], ...record }) => {
  if ('ns' in record) return record;
  const attributes = Object.entries(record).map(([name, value]) =>
    masked.includes(name) ? { name, value: 0, partialMaskType: 1 } : { name, value },
  );
  return { ns: 'com.vandrel.payroll.dto.Answer', attrs: attributes };
});

/** As it travels: a day is one of these. */
interface SentDay {
  year: number;
  month: number;
  date: number;
}
const dayOf = ({ year, month, date }: SentDay) => [year, month, date].map((part) => `${part}`.padStart(2, '0')).join('-');

/** As the dashboard gets them. */
const flat = ({ primaryId, payPeriodStatusType, frequencyType, startDate, endDate, checkDate, ...payPeriod }: any) => ({
  ...payPeriod,
  payPeriodId: primaryId.entityKey,
  payPeriodStatusId: payPeriodStatusType.id,
  ...(frequencyType && { frequencyId: frequencyType.id, frequency: frequencyType.name }),
  startDate: dayOf(startDate),
  endDate: dayOf(endDate),
  checkDate: dayOf(checkDate),
});

const organization = ({ id, name, path, hasChildren }: OrganizationRecord): ClientOrganization & { hasChildren: boolean } => ({
  organizationId: id,
  shortName: name,
  fullOrganizationPath: path,
  hasChildren,
});

/** Lists whose rows have other names, too. */
const renamed: Readonly<Record<string, (rows: any) => unknown>> = {
  'GET /payroll-rem/payperiods': (rows: object[]) => rows.map((one) => ('primaryId' in one ? flat(one) : one)),
  'GET /payroll-rem/organizations': (rows) => (Array.isArray(rows) ? { organizations: rows.map(organization) } : rows),
};

/** Changes of which it may only say that they are done. */
const onlyDone = new RegExp(
  `^POST /(${[
    'payroll-rem/(earningslayouts|filtergroups|clientpreferences|payentrypreferences/save)',
    'payroll-rem/(checks/[^/]+/delete|payees/[^/]+/add|payperiods/[^/]+/change|quickpayroll/paystandard/[^/]+)',
    'intelligentpayroll-rem/invoicepayment/[^/]+',
  ].join('|')})$`,
);
const isNone = (value: unknown) => isNil(value) || isEqual(value, { payPeriods: null });

/** Payroll keeps its envelopes, and leaves out of them what is empty. */
export const reshapePayrollAnswer: AnswerReshaper = (answer, address) => {
  if (!isPlainObject(answer)) return answer;
  const isLeftOut = (value: unknown) => isNone(value) || onlyDone.test(address);
  if ('content' in answer) return isLeftOut(answer['content']) ? { metadata: { status: 'OK' } } : answer;
  const { data, messages, ...around } = answer as Partial<Answer>;
  const said = { ...around, messages: [{ messageId: '200 OK', messageText: '' }, ...(messages ?? [])] };
  const named = renamed[address]?.(data) ?? data;
  return isLeftOut(data) ? said : { ...said, data: asAttributes(withEntries(withLists(numberedStatus(named)))) };
};
