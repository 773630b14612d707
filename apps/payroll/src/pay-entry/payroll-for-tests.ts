import { CalendarDate } from '@vandrel/framework/calendar-date';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject, provide } from '@vandrel/framework/injector';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { UserInfoHelper } from '@vandrel/framework/user';
import type {
  CheckFields,
  CheckRecord,
  ClientPayComponent,
  ClientPayrollData,
  PayeeRecord,
  PayPeriod,
  PayTypeGroup,
  SaveChecksRequest,
} from '@vandrel/payroll/records';
import { of } from 'rxjs';
import { vi } from 'vitest';
import { LoadGroupTotalsDataService } from '../data/pay-entry-services';
import { PayrollDataService } from '../data/payroll-data-service';
import { type CheckStubBlock, CheckStubBlocksService } from '../data/review-services';
import { newPayComponent } from '../model/pay-component';
import { PayrollState } from '../state/payroll-state';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';

const component = (id: string, name: string, payRateTypeId: ClientPayComponent['payRateTypeId'], overtimeFactor: number | null = null) =>
  ({
    clientPayComponentId: { entityKey: id },
    name,
    kind: 'earning',
    recurring: false,
    payRateTypeId,
    overtimeFactor,
  }) as ClientPayComponent;
const components = [
  component('1', 'Regular', 'HOUR', 1),
  component('2', 'Overtime', 'HOUR', 1.5),
  component('3', 'Salary', 'AMOUNT'),
  component('4', 'Bonus', 'AMOUNT'),
];
const layout = (id: string, ...pks: string[]) => ({ id, name: id, pay_components: pks.map((pk) => ({ pk })) });
const companyData = {
  clientPayComponents: components,
  clientOrganizations: [],
  clientPayrollProducts: [],
  earningsLayouts: [layout('HOURLY', '1', '2'), layout('SALARY', '3'), layout('IMPORTED', '4')],
} as unknown as ClientPayrollData;

const payPeriod = {
  primaryId: { entityKey: '1' },
  payPeriodStatusType: { id: 'ENTRY' },
  checkDate: new CalendarDate(2026, 12, 25),
} as PayPeriod;
const nothing = { amount: 0, hours: 0, checkCount: 0 };

export function payee(pk: string, workerPayType: PayTypeGroup, lastName: string, rate: number | null = 20): PayeeRecord {
  if (workerPayType === 'VENDOR') {
    return { pk, workerPayType, totals: nothing, agencyInfo: { agencyId: { entityKey: pk }, name: lastName, agencyType: 'Savings plan' } };
  }
  const worker = {
    workerID: { entityKey: pk },
    partyID: `P${pk}`,
    employmentId: `10${pk}`,
    demographics: { partyName: { firstName: 'Ana', lastName } },
    workerEmploymentType: { name: 'Employee' },
    employmentStatusType: { name: 'Active' },
    organizationUnit: 'Shop',
    rate,
  } as const;
  return { pk, workerPayType, totals: { ...nothing, amount: rate === null ? null : 0 }, worker };
}

/** Opens a payroll whose service keeps what it is sent, except more hours than a fortnight has. */
export async function openPayroll(payees: readonly PayeeRecord[], { seesPay = true, checkStubBlocks = [] as CheckStubBlock[] } = {}) {
  const byPk = new Map(payees.map((one) => [one.pk, one]));
  const checkOf = ({ pk, workerPayType }: PayeeRecord): CheckRecord => ({
    ...({ id: { correlationId: `check-${pk}` }, checkParameters: {}, amount: null } as CheckFields),
    checkType: { value: workerPayType === 'VENDOR' ? 'VENDOR' : 'REGULAR' },
    payComponents: [],
  });
  const getChecks = vi.fn(async (_key: unknown, pks: readonly string[]) =>
    pks.map((pk) => ({ ...byPk.get(pk)!, checks: [checkOf(byPk.get(pk)!)] })),
  );
  const saveChecks = vi.fn(async (_key: unknown, { payees: sent }: SaveChecksRequest) => {
    const saved: CheckRecord[] = [];
    const messages: object[] = [];
    for (const { pk, checks } of sent)
      for (const { id, changes, payComponents } of checks) {
        if (payComponents.some((line) => Number(line.changes.hours) > 336)) {
          messages.push({ messageId: 'HOURS', messageText: 'Too many hours.', messageStatus: 'ERROR', entityIdList: [id] });
          continue;
        }
        const lines = payComponents.map(({ correlationId = '', changes: line }) => {
          const kind = components.find((one) => one.clientPayComponentId.entityKey === line.clientPayCompId)!;
          return { ...newPayComponent(kind, correlationId, byPk.get(pk)!.worker), id: `line-${correlationId}`, ...line };
        });
        saved.push({ ...checkOf(byPk.get(pk)!), ...changes, id: { ...id, entityKey: `saved-${pk}` }, payComponents: lines });
      }
    return { data: { data: { payPeriodChecks: saved, payPeriod, totals: {} }, messages } };
  });
  const getPayees = vi.fn(async () => payees);
  const data = {
    getPayPeriod: async () => payPeriod,
    getClientPayrollData: async () => companyData,
    getPayees,
    getChecks,
    saveChecks,
  };
  provide(PayrollDataService, data as unknown as PayrollDataService);
  const loadGroupTotals = vi.fn(async () => inject(PayrollState).savedTotals);
  provide(LoadGroupTotalsDataService, { loadGroupTotals } as unknown as LoadGroupTotalsDataService);
  provide(CheckStubBlocksService, { getCheckStubBlocks: async () => ({ data: { data: checkStubBlocks } }) } as never);
  UserInfoHelper.helper = new UserInfoHelper({ guid: 'nora', clients: [] } as never);
  provide(UserPreferencesService, { get: () => of({}) } as unknown as UserPreferencesService);
  const full = { visible: true, enabled: true, enableFull: true };
  const pay = seesPay ? full : { visible: true, masked: true };
  const codes = ['V1_EARNING_DEDUCTIONS_CALC', 'V1_PAYROLL_OVERRIDES', 'V1_COMPANY_CALCULATED_AMOUNTS_TOTALS'];
  const others = Object.fromEntries(codes.map((code) => [code, full]));
  inject(ClientEntitlementsService).setComponentPermissions({ A1: { components: { ...others, V1_PAYRATE_SALARY_AMOUNTS: pay } } });
  await inject(SinglePayrollInitializeManager).open({ caid: 'A1', displayId: '1', displayName: 'Bakery' }, '1');
  return { state: inject(PayrollState), getPayees, getChecks, saveChecks, loadGroupTotals };
}
