import { standardFormatName } from '@vandrel/core/person-name';
import { markSandboxOnly, type Routes, refuse } from '@vandrel/sandbox/area';
import { tableRowsIn } from '@vandrel/sandbox/tables';
import { keyBy } from 'es-toolkit';
import type {
  CheckRecord,
  ImportedPay,
  ImportPreviewWorker,
  PreviewTable,
  TimeAnalysis,
} from '../../src/records/records';
import { figureToSend, sumOf } from '../amounts';
import type { PayrollBook } from '../book';
import { newLine } from '../checks';
import { payComponent, salaryId } from '../companies/catalogue';
import type { Payee } from '../companies/payees';
import { message } from '../messages';
import { hiddenFigure } from '../other-forms';
import type { KeptPayPeriod } from '../pay-periods';
import { isScheduled, maxHoursIn } from '../pay-periods';
import { canSeePay } from '../rights';
import { daysOutsidePayPeriod, earningOf, readTime } from '../time-file';
import { photosOf } from './arrange';
import { type AreaRequest, answer, changingPayPeriod, payeesOf, withPayPeriod } from './requests';

const largestFileSize = 5 * 1024 * 1024;
const fieldByMeasure = { HOURS: 'hours', UNITS: 'units', AMOUNT: 'overrideAmount' } as const;
const paidBy = { HOURLY: 'HOUR', SALARY: 'SALARY', OTHER: 'UNIT', VENDOR: 'UNIT' } as const;

/** The uploaded files, by id. The first status request for each returns that it isn't ready. */
const analyses = new WeakMap<PayrollBook, Map<string, TimeAnalysis & { isAsked?: boolean }>>();
function analysesOf(book: PayrollBook) {
  const analysesOfBook = analyses.get(book) ?? new Map();
  analyses.set(book, analysesOfBook);
  return analysesOfBook;
}

function workersOf(
  { book, company }: AreaRequest,
  payPeriod: KeptPayPeriod,
): ImportPreviewWorker[] {
  const photos = keyBy(photosOf(company), ({ workerPK }) => workerPK);
  return book.payeesOf(payPeriod).flatMap(({ pk, worker, workerPayType }) => {
    if (!worker) return [];
    const { partyName, companyName = '' } = worker.demographics;
    const workerName = partyName
      ? standardFormatName(partyName.firstName, partyName.mi, partyName.lastName)
      : companyName;
    const previewWorker: ImportPreviewWorker = {
      id: pk,
      refNbr: worker.employmentId,
      workerName,
      photo: photos[pk]?.imgGuid,
      paidBy: paidBy[workerPayType],
    };
    return [markSandboxOnly(previewWorker, 'paidBy')];
  });
}

async function analyze(
  asked: AreaRequest,
  payPeriod: KeptPayPeriod,
): Promise<Partial<TimeAnalysis>> {
  const { book, language, request } = asked;
  const form = await request.formData();
  const file = form.get('file');
  const failureWith = (id: 'FILE122' | 'FILE123' | 'FILE124') => ({
    status: 'FAILED' as const,
    problem: message({ id }, language),
  });
  if (!(file instanceof File) || file.size > largestFileSize) return failureWith('FILE122');
  const lines = (await tableRowsIn(file)) ?? [];
  if (lines.length < 2) return failureWith('FILE123');
  const workers = workersOf(asked, payPeriod);
  const earnings = book.payComponents.filter(
    ({ kind, recurring }) => kind === 'earning' && !recurring,
  );
  const workerChecks = readTime(lines, workers, earnings);
  if (!workerChecks) return failureWith('FILE124');
  const preview: PreviewTable = {
    workerChecks,
    availableWorkers: workers,
    availableEarnings: earnings.map(earningOf),
    mostHours: maxHoursIn(payPeriod),
    ...(isScheduled(payPeriod) && { otherDays: daysOutsidePayPeriod(lines, payPeriod) }),
  };
  return {
    status: 'DONE',
    preview: markSandboxOnly(preview, 'availableEarnings', 'mostHours', 'otherDays'),
  };
}

/**
 * Returns the gross pay of an imported check. A salaried worker gets their salary, except outside
 * the schedule. Their hours are unpaid.
 */
function grossOf(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  payee: Payee,
  pay: ImportedPay,
): CheckRecord['grossAmount'] {
  const standardCheck = book.standardPay.checkOf(payPeriod, payee);
  const check = book.newCheck(payPeriod, payee, standardCheck?.id.correlationId ?? 'import');
  const isSalaried = payee.workerPayType === 'SALARY';
  if (isSalaried && isScheduled(payPeriod)) {
    check.payComponents.push(
      newLine(payComponent(salaryId)!, payee, 'salary', { amount: payee.worker?.rate ?? null }),
    );
  }
  for (const { cltPcId, measure, value } of pay.payComponents) {
    const component = book.payComponent(`${cltPcId}`);
    if (!component) continue;
    const line = newLine(component, payee, `import-${cltPcId}`, {
      [fieldByMeasure[measure]]: value,
      memoOnly: isSalaried && measure === 'HOURS',
    });
    check.payComponents.push(line);
  }
  book.calculate(payPeriod, payee, check);
  return check.grossAmount;
}

/** Imports hours from a file. They are saved in the same way as typed ones. */
export const timeImportRoutes: Routes<'payroll'> = {
  'POST /payroll-rem/timeimports/:payPeriodId/gross': withPayPeriod((payPeriod, asked) => {
    const { book } = asked;
    const checks: ImportedPay[] = asked.body.checks;
    const amounts = checks.flatMap((pay) =>
      payeesOf(asked, payPeriod, [pay.workerId]).map((payee) =>
        grossOf(book, payPeriod, payee, pay),
      ),
    );
    return { amount: canSeePay(asked) ? figureToSend(sumOf(amounts)) : hiddenFigure };
  }),
  'POST /payroll-rem/timeimports/:payPeriodId': changingPayPeriod(async (payPeriod, asked) => {
    const analysis: TimeAnalysis = { id: crypto.randomUUID(), status: 'RUNNING' };
    analysesOf(asked.book).set(analysis.id, { ...analysis, ...(await analyze(asked, payPeriod)) });
    return answer(analysis);
  }),
  'GET /payroll-rem/timeimports/:payPeriodId/:id': ({ book, parameters }) => {
    const analysis = analysesOf(book).get(parameters['id'] ?? '');
    if (!analysis) return refuse(404);
    const { isAsked, ...outcome } = analysis;
    analysis.isAsked = true;
    return answer(isAsked ? outcome : { id: analysis.id, status: 'RUNNING' });
  },
};
