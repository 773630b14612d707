import { asSearchText } from '@vandrel/core/search-text';
import {
  type SandboxRequest as AskedOf,
  area,
  markSandboxOnly,
  refuse,
} from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { pdfFileOf, type TitledTable } from '@vandrel/sandbox/files';
import type { Company, User } from '@vandrel/sandbox/world';
import { groupBy } from 'es-toolkit';
import type {
  CheckRecord,
  CheckStubDetails,
  CheckStubLine,
  CheckStubPreview,
  CheckStubRecord,
  NumberOrText,
} from '../../src/records/records';
import { decimalOf, figureToSend, isZero, orZero, sumOf } from '../amounts';
import type { CheckWithPayee } from '../book';
import { deductedAmountsByLine, earnedAmountOf, isVoid } from '../calculate';
import { listedName, nameOf } from '../companies/payees';
import { hiddenFigure, reshapePayrollAnswer } from '../other-forms';
import { canSeePay, mayRunPayroll } from '../rights';
import { inSpanish } from './names-in-spanish';
import { checkStubKindOf, isVoidable, payeeRecordFactory, processedFor } from './processed-checks';
import { answer, pageOf, requestedCaid } from './requests';

type AreaRequest = AskedOf<'check-stubs'>;

/** Includes former employees, because they can still read their checks. */
const personOf = ({ weid }: User, { everybody }: Company) =>
  everybody.find((one) => one.weid === weid);
/** True if the user works for the company. Users who start soon have no checks yet. */
const worksAt = ({ weid, caids }: User, { caid }: Company) =>
  weid !== undefined && caids[0] === caid;

const bookOf = ({ world, company }: AreaRequest) => world.book('payroll', company);

/** Returns the checks that the user may read. Users who don't run payroll only see their own. */
function readableChecks(asked: AreaRequest): CheckWithPayee[] {
  const { user, company, parameters } = asked;
  const book = bookOf(asked);
  const seesOnlyOwn = parameters['own'] === 'true' || !mayRunPayroll(user, company);
  const workerId = seesOnlyOwn ? personOf(user, company)?.workerId : parameters['workerid'];
  const seesAll = !seesOnlyOwn && !workerId;
  return processedFor(book, (payPeriod) =>
    book.payeesOf(payPeriod).filter(({ pk }) => seesAll || pk === workerId),
  );
}

function recordOf(
  asked: AreaRequest,
  one: CheckWithPayee,
  recordOfPayee = payeeRecordFactory(asked.company),
): CheckStubRecord {
  const { payPeriod, payee, check } = one;
  const book = bookOf(asked);
  const isPaid = isVoidable(book, one);
  const paidStatus = isPaid ? 'PAID' : 'VOIDED';
  const stub: CheckStubRecord = {
    id: check.id.entityKey!,
    payPeriodPk: payPeriod.primaryId.entityKey,
    payee: recordOfPayee(payee),
    checkNumber: isVoid(check) ? check.originalCheckNumber : check.checkNumber,
    checkDate: payPeriod.checkDate.day,
    startDate: payPeriod.startDate.day,
    endDate: payPeriod.endDate.day,
    kind: checkStubKindOf(book, one),
    status: isVoid(check) ? 'VOID' : paidStatus,
    isVoidable: isPaid && mayRunPayroll(asked.user, asked.company),
    netPayAmount: visibleFigure(asked, check.netPayAmount),
  };
  return markSandboxOnly(stub, 'isVoidable');
}

const visibleFigure = (asked: AreaRequest, figure: NumberOrText | null) =>
  canSeePay(asked) ? figure : hiddenFigure;

interface Entry {
  name: string;
  hours?: NumberOrText | null;
  amount: NumberOrText;
}
const entriesOf = {
  earnings: ({ payComponents }: CheckRecord): Entry[] =>
    payComponents
      .filter(({ kind }) => kind === 'earning')
      .map((one) => ({
        name: one.name,
        hours: one.hours,
        amount: figureToSend(earnedAmountOf(one)),
      })),
  taxes: ({ checkWithholdings = {} as never }: CheckRecord): Entry[] =>
    Object.values(checkWithholdings)
      .flat()
      .map(({ name, taxAmount }) => ({ name, amount: taxAmount ?? 0 })),
  deductions: (check: CheckRecord): Entry[] =>
    Array.from(deductedAmountsByLine(check), ([{ name }, amount]) => ({
      name,
      amount: figureToSend(amount),
    })),
};

/** Returns the lines of a check stub, each with its total for the year. */
function linesOf(
  asked: AreaRequest,
  { payPeriod, payee, check }: CheckWithPayee,
  part: keyof typeof entriesOf,
): CheckStubLine[] {
  const book = bookOf(asked);
  const { year, day } = payPeriod.checkDate;
  const payPeriodsUpToNow = book.releasedPayPeriods.filter(
    ({ checkDate }) => checkDate.year === year && checkDate.day <= day,
  );
  const checksUpToNow = payPeriodsUpToNow.flatMap((earlier) => book.checksOf(earlier, payee));
  const entriesByName = groupBy(checksUpToNow.flatMap(entriesOf[part]), ({ name }) => name);
  return entriesOf[part](check).flatMap(({ name, hours, amount }) => {
    const sameName = entriesByName[name] ?? [];
    const yearToDate = figureToSend(sumOf(sameName.map((entry) => entry.amount)));
    if (isZero(orZero(amount)) && isZero(orZero(yearToDate))) return [];
    return [
      {
        name: asked.language === 'es' ? inSpanish(name) : name,
        ...(hours && { hours }),
        amount: visibleFigure(asked, amount),
        yearToDate: visibleFigure(asked, yearToDate),
      },
    ];
  });
}

function detailsOf(asked: AreaRequest, one: CheckWithPayee) {
  const { grossAmount, taxAmount, deductionAmount } = one.check;
  return {
    ...recordOf(asked, one),
    grossAmount: visibleFigure(asked, grossAmount),
    taxAmount: visibleFigure(asked, taxAmount),
    deductionAmount: visibleFigure(asked, deductionAmount),
    earnings: linesOf(asked, one, 'earnings'),
    taxes: linesOf(asked, one, 'taxes'),
    deductions: linesOf(asked, one, 'deductions'),
  } satisfies CheckStubDetails;
}

function sheetOf(
  details: ReturnType<typeof detailsOf>,
  name: string,
  { company, language }: AreaRequest,
): TitledTable {
  const {
    checkNumber,
    checkDate,
    startDate,
    endDate,
    grossAmount,
    netPayAmount,
    earnings,
    taxes,
    deductions,
  } = details;
  const inWords = (en: string, es: string) => (language === 'es' ? es : en);
  const days = new Intl.DateTimeFormat(inWords('en-US', 'es-US'), {
    dateStyle: 'medium',
    timeZone: 'UTC',
  });
  const figure = (one: NumberOrText | null = null) =>
    one === hiddenFigure ? '' : decimalOf(one).toString(2);
  const rowOf = ({ name = '', hours, amount, yearToDate }: CheckStubLine) => [
    `${name}`,
    figure(hours),
    figure(amount),
    figure(yearToDate),
  ];
  return {
    title: `${name}, ${checkNumber}, ${days.format(new Date(checkDate!))}`,
    head: [
      company.name,
      `${inWords('Pay period', 'Período de pago')}: ${days.formatRange(new Date(startDate!), new Date(endDate!))}`,
    ],
    columns: [
      '',
      inWords('Hours', 'Horas'),
      inWords('This check', 'Este cheque'),
      inWords('Year to date', 'Acumulado del año'),
    ],
    rows: [
      ...earnings.map(rowOf),
      rowOf({ name: inWords('Gross pay', 'Pago bruto'), amount: grossAmount }),
      ...[...taxes, ...deductions].map(rowOf),
      rowOf({ name: inWords('Net pay', 'Pago neto'), amount: netPayAmount }),
    ],
  };
}

const withStub =
  (work: (one: CheckWithPayee, asked: AreaRequest) => unknown) => (asked: AreaRequest) => {
    const { stubId } = asked.parameters;
    const found = readableChecks(asked).find(({ check }) => check.id.entityKey === stubId);
    return work(found ?? refuse(404), asked);
  };

/**
 * The sample service for check stubs. Employees read their own, and users who run payroll read all.
 */
export const checkStubs = area('check-stubs', {
  companyOf: requestedCaid,
  sometimesMissing: ['kind', 'payee', 'netPayAmount', 'checkDate', 'status'],
  reshapeAnswer: reshapePayrollAnswer,
  canAsk: (user, company) => mayRunPayroll(user, company) || worksAt(user, company),
  routes: {
    'GET /payroll-rem/checkstubs': (asked) => {
      const { q = '', payperiodids } = asked.parameters;
      const searchText = asSearchText(q);
      const payPeriodIds = payperiodids?.split(',');
      const found = readableChecks(asked).filter(({ payPeriod, payee, check }) => {
        const number = check.checkNumber ?? check.originalCheckNumber ?? '';
        const isInPayPeriods = payPeriodIds?.includes(payPeriod.primaryId.entityKey) ?? true;
        const texts = [nameOf(payee), listedName(payee), number];
        return isInPayPeriods && texts.some((text) => asSearchText(text).includes(searchText));
      });
      const page = pageOf(asked, found);
      const recordOfPayee = payeeRecordFactory(asked.company);
      return { ...page, data: page.data.map((one) => recordOf(asked, one, recordOfPayee)) };
    },
    'GET /payroll-rem/checkstubs/:stubId': withStub((one, asked) => answer(detailsOf(asked, one))),
    'GET /payroll-rem/checkstubs/:stubId/document': withStub(async (one, asked) => {
      const details = detailsOf(asked, one);
      const file = await pdfFileOf([sheetOf(details, nameOf(one.payee), asked)]);
      return fileAnswer(file, 'application/pdf', 'inline', `check-${details.checkNumber}.pdf`);
    }),
    /** Returns the user's own latest checks, without voided ones. */
    'GET /payroll-rem/checkstubpreviews': (asked) => {
      const ownPerson = personOf(asked.user, asked.company);
      if (!ownPerson) return answer(null);
      const parameters = { ...asked.parameters, own: 'true' };
      const latestChecks = readableChecks({ ...asked, parameters }).filter((one) =>
        isVoidable(bookOf(asked), one),
      );
      return answer(
        latestChecks.slice(0, 3).map(
          ({ check, payPeriod }): CheckStubPreview => ({
            id: check.id.entityKey,
            netPayAmount: check.netPayAmount,
            checkDate: payPeriod.checkDate.day,
            payPeriodPk: payPeriod.primaryId.entityKey,
          }),
        ),
      );
    },
  },
  switches: [
    'PAYROLL_REVISED_CHECK_STUBS_OVERRIDE_TOGGLE',
    'PAYROLL_RECENT_CHECK_STUBS_OVERRIDE_TOGGLE',
  ],
  applications: [
    {
      id: 'CHECK_STUBS_EMP',
      name: 'Pay',
      es: 'Pago',
      modes: ['employee'],
      displaySequence: 20,
      filters: { products: ['PAYROLL'] },
      icon: 'payroll',
      for: ['employee', 'supervisor', 'bookkeeper', 'admin'],
      // Some administrators also work for the company.
      concerns: ({ weid }) => weid !== undefined,
    },
    {
      id: 'CHECK_STUBS_ADM',
      name: 'Check stubs',
      es: 'Talones de pago',
      isHidden: true,
      modes: ['admin', 'applications', 'support'],
      systemAppCode: 'CHK',
      multiSelect: 'USER_SEARCH',
      for: ['admin', 'bookkeeper', 'advisor', 'staff'],
    },
    {
      id: 'VoidCheckStubApp',
      name: 'Void a check',
      es: 'Anular un cheque',
      isHidden: true,
      modes: ['admin', 'applications', 'support'],
      systemAppCode: 'VCK',
      multiSelect: 'USER_SEARCH',
      for: ['admin', 'bookkeeper', 'staff'],
    },
  ],
});
