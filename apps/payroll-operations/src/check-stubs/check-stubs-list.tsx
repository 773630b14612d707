import './check-stubs.css';
import { useController } from '@vandrel/framework/controller';
import { loadedOptionsFilter } from '@vandrel/framework/filters';
import { dates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { type List, list, type Query } from '@vandrel/framework/list';
import { codeText } from '@vandrel/framework/locale';
import { accountNumberOf } from '@vandrel/payroll/account-number';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import type { CheckStubRecord, PayPeriod } from '@vandrel/payroll/records';
import { allPages, hasBeenPaid } from '@vandrel/payroll/service';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import { groupBy } from 'es-toolkit';
import { createContext, useContext } from 'react';
import { withHiddenPay } from '../shared/hidden-pay';
import { nameWithNumber, toPayeeDisplay } from '../shared/payees';
import { CheckStubRowMenu, type StubAction } from './check-stub-row-menu';
import { canOpenDocument, canVoid, openDocument, openStub, openVoidCheck } from './stub-actions';
import { StubAmount } from './stub-amount';

export interface CheckStubsListProps {
  caid: string;
  /**
   * The employee whose checks are shown. Without it, an administrator sees those of all employees.
   */
  eeId?: string;
  /**
   * True if the user runs payroll and may see the checks of all employees. Other users see only
   * their own.
   */
  isAdmin: boolean;
  /** Called instead of opening the drawer with the details. */
  onCheckClick?(stubId: string, stub: CheckStubRecord): unknown;
}

export function CheckStubsList({ caid, eeId, isAdmin, onCheckClick }: CheckStubsListProps) {
  const stubs = useController(() => stubsOf({ caid, eeId, isAdmin }));
  const open = (stub: CheckStubRecord) =>
    onCheckClick ? onCheckClick(stub.id, stub) : openStub({ caid, stubId: stub.id, isAdmin });
  const act = (stub: CheckStubRecord, action: StubAction) => {
    if (action === 'VIEW_DETAILS') return open(stub);
    if (action === 'OPEN_PDF') return openDocument(caid, stub);
    return openVoidCheck(stub, 'CHECK_LIST');
  };
  return (
    <MenuContext value={{ act, isOwn: !isAdmin }}>
      <QelList
        list={stubs}
        label="stubs.title"
        autoId={`${testId}.list`}
        className="check-stubs"
        onOpen={(stub) => void open(stub)}
        empty={
          <QelEmptyStateMessage
            icon="quon-g-app-glyph-payroll"
            title="stubs.emptyTitle"
            description="stubs.emptyText"
          />
        }
      />
    </MenuContext>
  );
}

const testId = 'vandrel.app.checkStubs';
const MenuContext = createContext({
  act: (_stub: CheckStubRecord, _action: StubAction): unknown => undefined,
  isOwn: false,
});

function Menu({ row }: { row: CheckStubRecord }) {
  const { act, isOwn } = useContext(MenuContext);
  return (
    <CheckStubRowMenu
      isCheckVoidable={canVoid(row)}
      hasDocument={canOpenDocument(row)}
      isOwn={isOwn}
      onItemClick={(action) => act(row, action)}
      testId={`${testId}.${row.id}`}
      about={[nameWithNumber(row.payee), dates.day(row.checkDate)].filter(Boolean).join(', ')}
    />
  );
}

const statusVariants = {
  PAID: 'affirmative',
  PROCESSED: undefined,
  VOIDED: 'warning',
  VOID: undefined,
} as const;
function StubStatus({ row }: { row: CheckStubRecord }) {
  const { checkDate } = row;
  // A check is listed as soon as its payroll is released, which is before the money arrives.
  const isPaidLater = checkDate && !hasBeenPaid('RELEASED', checkDate.slice(0, 10));
  const status = row.status === 'PAID' && isPaidLater ? 'PROCESSED' : row.status;
  return (
    <ZrtStatus data-variant={status ? statusVariants[status] : undefined}>
      {codeText('stubs.status.', status)}
    </ZrtStatus>
  );
}

const NetPay = ({ row }: { row: CheckStubRecord }) => <StubAmount amount={row.netPayAmount} />;

const checkDateColumn = { text: 'stubs.checkDate', date: 'medium' } as const;
const columns = {
  checkNumber: { text: 'stubs.checkNumber', search: true },
  kind: {
    text: 'stubs.kind',
    texts: {
      DIRECT_DEPOSIT: 'stubs.kind.DIRECT_DEPOSIT',
      CHECK: 'stubs.kind.CHECK',
      SOLVETTA: 'stubs.kind.SOLVETTA',
    },
    phone: false,
  },
  netPayAmount: { text: 'stubs.net', align: 'end', draw: NetPay },
  status: { text: 'stubs.status', draw: StubStatus },
  actions: { text: 'stubs.actions', hasTools: true, draw: Menu },
} as const;

const payeeColumns = {
  payee: {
    text: 'stubs.payee',
    search: true,
    value: ({ payee }: CheckStubRecord) => toPayeeDisplay(payee).name,
  },
  number: {
    text: 'stubs.employeeId',
    value: ({ payee }: CheckStubRecord) => toPayeeDisplay(payee).displayId,
  },
} as const;

type StubList = List<CheckStubRecord, any>;
type StubQuery = Pick<Query, 'page' | 'size' | 'search'>;

/** The service does the search and the paging, as there are checks of many years. */
function stubsOf({
  caid,
  eeId,
  isAdmin,
}: Pick<CheckStubsListProps, 'caid' | 'eeId' | 'isAdmin'>): StubList {
  const employeeFilter = eeId ? { workerId: eeId } : {};
  const loadPage = async ({ page, size, search }: StubQuery, payPeriodIds?: string) => {
    const { rows, total } = await processedCheckService.stubs({
      clientId: accountNumberOf(caid),
      page: page - 1,
      size,
      payPeriodIds,
      ...(search && { search }),
      ...(isAdmin ? employeeFilter : { own: true }),
    });
    return { rows: isAdmin ? await withHiddenPay(caid, rows) : rows, total };
  };
  const key = ({ id }: CheckStubRecord) => id;
  if (!isAdmin || eeId) {
    return list<CheckStubRecord>()({
      key,
      load: (_company, query) => loadPage(query),
      columns: { checkDate: checkDateColumn, ...columns },
    });
  }
  return list<CheckStubRecord>()({
    key,
    load: (_company, query) => {
      const payPeriodIds = query.filters.payPeriod.map(({ id }) => id).join();
      return loadPage(query, payPeriodIds || undefined);
    },
    columns: { ...payeeColumns, checkDate: checkDateColumn, ...columns },
    filters: {
      payPeriod: loadedOptionsFilter(() => loadPaidPayPeriods(caid), [], 'stubs.payroll'),
    },
    remember: 'stubs',
  });
}

async function loadPaidPayPeriods(caid: string) {
  const paid = await allPages((page) =>
    processedCheckService.paidPayPeriods({ clientId: accountNumberOf(caid), page }),
  );
  const keyOf = ({ primaryId }: PayPeriod) => primaryId.entityKey;
  // An extra payroll may have the same check date as a regular one. The filter goes by day, so it
  // finds the checks of both.
  const byDay = groupBy(
    paid.toReversed(),
    (payPeriod) => dates.day(payPeriod.checkDate?.day) || keyOf(payPeriod),
  );
  return Object.entries(byDay).map(([name, payPeriods]) => ({
    id: payPeriods.map(keyOf).join(),
    name,
  }));
}
