import { addDays, type Day, isDay, yearOf } from '@vandrel/core/day';
import { onlyIf, type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { reportFormats } from '@vandrel/sandbox/files';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import { compact } from 'es-toolkit';
import type {
  ImportReview,
  ImportStatus,
  NewPayrollFacts,
  ParticipantCountSummary,
  PayrollDetails,
  PayrollSubmission,
  SelectableEmployee,
  StartedImport,
  SubmittedImport,
  YearTotals,
} from '../../src/shared/contribution-records';
import { pdfAnswer } from '../accounts/papers';
import {
  type AreaRequest,
  aboutMember,
  answer,
  forEditors,
  forPayViewers,
  forStaffAndEditors,
  forViewers,
  refuseWith,
} from '../asked';
import { lockedFileId, virusIn } from '../virus';
import { bookOf } from './book';
import { payrollTemplate, readPayroll } from './file';
import type { Import } from './imports';
import { changesSheet, payrollSheet } from './sheets';

const xlsxAnswer = (content: Uint8Array, name: string) =>
  fileAnswer(content, reportFormats.XLSX.type, 'attachment', name);

function detailsOf(asked: AreaRequest): PayrollDetails | undefined {
  return bookOf(asked).payrolls.detailsOf(asked.parameters['confirmationNumber']!);
}

/**
 * Returns the employees whose contribution has changed since the last payroll. After a payroll by
 * hand, there are none.
 */
function changedOf(asked: AreaRequest) {
  const [latest] = bookOf(asked).payrolls.history;
  const changed = asked.census.accounts.allAccounts.filter(
    ({ standing, employeeNumber }) => standing.status === 'ENROLLED' && employeeNumber % 5 === 0,
  );
  return { latest, changed: latest?.confirmationNumber?.startsWith('H') ? [] : changed };
}

const mostYearsAgo = 2;

/**
 * Returns the check date of a payroll by hand. It must not be before the plan started, or too far
 * in the future.
 */
function checkDateIn(asked: AreaRequest, text: unknown): Day {
  const { firstDay, latestAllowedCheckDate } = bookOf(asked).payrolls;
  return typeof text === 'string' &&
    isDay(text) &&
    text >= firstDay &&
    text <= latestAllowedCheckDate
    ? text
    : refuseWith(['checkDate.Invalid']);
}

async function upload(asked: AreaRequest): Promise<StartedImport> {
  const form = await asked.request.formData();
  const file = form.get('importFile');
  if (!(file instanceof File))
    return refuse(400, { reason: 'A form has `importFile` and `checkDate`.' });
  const checkDate = checkDateIn(asked, form.get('checkDate'));
  const virusId = virusIn(new Uint8Array(await file.arrayBuffer()));
  if (virusId) return refuseFile(virusId);
  refuseInfectedFile(file);
  const { findings, employees, rowCount } = await readPayroll(
    file,
    asked.census.accounts.terms,
    asked.census.members,
  );
  return { id: bookOf(asked).imports.begin(checkDate, employees, findings, rowCount) };
}
function refuseFile(virusId: string): never {
  const errors = [{ code: virusId === lockedFileId ? 'passwordProtected' : 'virus' }];
  throw Response.json({ errors }, { status: 422, headers: { 'x-virus-id': virusId } });
}

const aboutImport =
  (work: (asked: AreaRequest, found: Import) => unknown) => (asked: AreaRequest) =>
    work(asked, bookOf(asked).imports.find(asked.parameters['importId']) ?? refuse(404));
/** Payrolls can only be sent by hand if the company's payroll isn't linked to the plan. */
const byHand = onlyIf(({ employer }: AreaRequest) => !employer.isPayrollIntegration);

const company = '/retirement-rem/companies/:companyId';
const payrolls = `${company}/payrolls`;
const imports = `${company}/imports`;

export const payrollRoutes: Routes = {
  [`GET ${payrolls}`]: forViewers((asked) =>
    answer<PayrollSubmission[]>(bookOf(asked).payrolls.history),
  ),
  [`GET ${payrolls}/submissions/:confirmationNumber`]: forViewers((asked) =>
    answer<PayrollDetails>(detailsOf(asked) ?? refuse(404)),
  ),
  [`GET ${payrolls}/submissions/:confirmationNumber/file`]: forViewers(
    forPayViewers(async (asked) => {
      const details = detailsOf(asked);
      const { confirmationNumber, checkDate = '' } = asked.parameters;
      if (!details) return refuse(404);
      const file = await reportFormats.XLSX.make(payrollSheet(details, checkDate, asked.language));
      return xlsxAnswer(file, `payroll-${confirmationNumber}.xlsx`);
    }),
  ),
  [`GET ${payrolls}/changes`]: forViewers((asked) => {
    const { latest, changed } = changedOf(asked);
    return answer<ParticipantCountSummary>({
      participantCount: changed.length,
      latestPayDate: latest?.checkDate,
    });
  }),
  [`GET ${payrolls}/changes/report`]: forViewers((asked) =>
    pdfAnswer('changes', changesSheet(changedOf(asked).changed, asked.language)),
  ),
  [`GET ${payrolls}/new`]: forViewers((asked) => {
    const book = bookOf(asked);
    const since = addDays(asked.census.today(), -mostYearsAgo * 365);
    return answer<NewPayrollFacts>({
      vndlDeferralStartDate: book.payrolls.firstDay,
      priorCheckDates: compact(book.payrolls.history.map(({ checkDate }) => checkDate)).filter(
        (day) => day >= since,
      ),
      hasBankAccount: book.bankAccount !== undefined,
    });
  }),
  [`GET ${payrolls}/totals`]: forViewers((asked) => {
    const { planYear = yearOf(asked.census.today()) } = asked.parameters;
    return answer<YearTotals[]>(bookOf(asked).payrolls.totalsIn(Number(planYear)));
  }),
  [`PATCH ${payrolls}/totals/:employeeNumber`]: forEditors(
    byHand(
      aboutMember((asked, member) => {
        if (!asked.seesPay) return refuse(403);
        const { payrolls: own } = bookOf(asked);
        const fault = own.correct(asked.census.accounts.accountOf(member), asked.body ?? {});
        if (fault) return refuseWith([fault]);
        return answer<YearTotals>(
          own
            .totalsIn(asked.body.planYear)
            .find((one) => one.employeeNumber === member.employeeNumber)!,
        );
      }),
    ),
  ),

  [`POST ${imports}`]: forStaffAndEditors(byHand(upload)),
  [`GET ${imports}/employees`]: forStaffAndEditors(
    byHand((asked): SelectableEmployee[] => bookOf(asked).imports.selectableEmployees),
  ),
  [`POST ${imports}/employees`]: forStaffAndEditors(
    byHand((asked): StartedImport => {
      // The template has the pay of all employees.
      if (!asked.seesPay) return refuse(403);
      const { employeeNumbers } = asked.body ?? {};
      const checkDate = checkDateIn(asked, asked.parameters['checkDate']);
      const areKnown =
        Array.isArray(employeeNumbers) &&
        employeeNumbers.every((number) => asked.census.find(number));
      if (!areKnown || employeeNumbers.length === 0) return refuseWith(['employeeNumbers.Invalid']);
      return { id: bookOf(asked).imports.beginWith(checkDate, employeeNumbers) };
    }),
  ),
  [`GET ${imports}/template`]: forStaffAndEditors(
    byHand(({ census }) => xlsxAnswer(payrollTemplate(census.accounts.terms), 'payroll.xlsx')),
  ),
  [`GET ${imports}/:importId/status`]: forStaffAndEditors(
    byHand(
      aboutImport(
        (asked, found): ImportStatus => bookOf(asked).imports.statusOf(found, asked.language),
      ),
    ),
  ),
  [`PATCH ${imports}/:importId/employees/:employeeNumber`]: forStaffAndEditors(
    byHand(
      aboutImport((asked, found): ImportStatus => {
        const own = bookOf(asked).imports;
        const fault = own.change(
          found,
          Number(asked.parameters['employeeNumber']),
          asked.body ?? {},
        );
        return fault ? refuseWith([fault]) : own.statusOf(found, asked.language);
      }),
    ),
  ),
  [`GET ${imports}/review/:importId`]: forStaffAndEditors(
    byHand(
      aboutImport((asked, found): ImportReview => {
        const { bankAccount, imports: own } = bookOf(asked);
        return bankAccount
          ? own.reviewOf(found, asked.language, bankAccount)
          : refuseWith(['bankAccount.Missing']);
      }),
    ),
  ),
  [`POST ${imports}/:importId/submission`]: forEditors(
    byHand(
      aboutImport((asked, found): SubmittedImport => {
        const { bankAccount, imports: own } = bookOf(asked);
        if (!bankAccount) return refuseWith(['bankAccount.Missing']);
        const confirmationNumber = own.submit(found);
        return confirmationNumber ? { confirmationNumber } : refuseWith(['import.NotReady']);
      }),
    ),
  ),
};
