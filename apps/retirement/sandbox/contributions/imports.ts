import type { Day } from '@vandrel/core/day';
import type { World } from '@vandrel/sandbox/world';
import { sumBy } from 'es-toolkit';
import {
  type BankInfo,
  type EntryChange,
  type ImportedEmployee,
  type ImportedLoan,
  type ImportReview,
  type ImportStatus,
  importColumns,
  importStates,
  type SelectableEmployee,
} from '../../src/shared/contribution-records';
import type { Account } from '../accounts/account';
import { centsOf, dollarsOf } from '../accounts/cents';
import type { Language } from '../accounts/movement-texts';
import type { Census } from '../census';
import { maskTaxId } from '../details';
import { contributionCodes, contributionKinds, loanKind } from './contribution-kinds';
import { type Finding, importValidationOf, isDanger } from './findings';
import { isAmount, type Payrolls } from './payrolls';

/**
 * The shortest time for an import, in milliseconds. It grows with the size of the file: 1,000
 * employees take minutes.
 */
const minDuration = 2000;
const durationPerRow = 150;
/** How long an import has the state `UPLOADED` before its processing starts, in milliseconds. */
const uploadDuration = 800;

export interface Import {
  id: string;
  checkDate: Day;
  begunAt: number;
  rowCount: number;
  findings: readonly Finding[];
  employees: ImportedEmployee[];
  confirmationNumber?: string;
}

/** Payrolls that users send by hand, as a file or as a list of paid employees. */
export class Imports {
  private readonly imports: Import[] = [];

  constructor(
    private readonly census: Census,
    private readonly payrolls: Payrolls,
    private readonly world: World,
  ) {}

  begin(
    checkDate: Day,
    employees: readonly ImportedEmployee[],
    findings: readonly Finding[] = [],
    rowCount = employees.length,
  ): string {
    const id = `${this.imports.length + 1}`;
    this.imports.push({
      id,
      checkDate,
      begunAt: this.now,
      rowCount,
      findings,
      employees: [...employees],
    });
    return id;
  }
  find(id: string | undefined): Import | undefined {
    return this.imports.find((one) => one.id === id);
  }

  /**
   * Starts an import with the usual amounts of the chosen employees. Late loan payments aren't
   * included, as only the employer knows them.
   */
  beginWith(checkDate: Day, employeeNumbers: readonly number[]): string {
    const chosenAccounts = this.census.accounts.allAccounts.filter(({ employeeNumber }) =>
      employeeNumbers.includes(employeeNumber),
    );
    return this.begin(
      checkDate,
      chosenAccounts.map((account) => ({
        ...this.payrolls.usuallyFor(account, checkDate),
        loans: repaidByPayroll(account)
          .slice(0, 2)
          .map((loan, index): ImportedLoan => {
            const loanAmount =
              loan.lateInstallments.length > 0 ? undefined : dollarsOf(loan.nextAmount);
            return { loanColumn: 'AB'[index]!, loanNumber: loan.terms.order, loanAmount };
          }),
      })),
    );
  }
  get selectableEmployees(): SelectableEmployee[] {
    return this.census.members.map(({ employeeNumber, standing }) => {
      const {
        firstName,
        lastName,
        displayId,
        taxPayerId,
        employmentStatus = 'ACTIVE',
      } = standing.details;
      return {
        employeeNumber,
        payrollNumber: displayId,
        firstName,
        lastName,
        maskedSsn: maskTaxId(taxPayerId),
        employeeStatus: employmentStatus.slice(0, 1),
        participationStatus: standing.status,
        selected:
          employmentStatus === 'ACTIVE' && !standing.isOnLeave && Boolean(standing.pay?.rate),
      };
    });
  }

  private readinessOf({ begunAt, rowCount, findings, employees }: Import): string {
    const passed = this.now - begunAt;
    if (passed < uploadDuration) return importStates.UPLOADED;
    if (passed < minDuration + rowCount * durationPerRow) return importStates.PROCESSING;
    if (findings.some(isDanger)) return importStates.REJECTED;
    return employees.some((one) => this.invalidColumnsIn(one).length > 0)
      ? importStates.NEEDS_INFORMATION
      : importStates.VALIDATED;
  }
  statusOf(one: Import, language: Language): ImportStatus {
    const importState = one.confirmationNumber ? importStates.SUBMITTED : this.readinessOf(one);
    if (importState === importStates.UPLOADED || importState === importStates.PROCESSING)
      return { importState };
    // A colleague may have sent a payroll for the same day in the meantime.
    const isSentBefore =
      !one.confirmationNumber &&
      one.employees.length > 0 &&
      !one.findings.some(isDanger) &&
      this.payrolls.isSent(one.checkDate);
    const findings: Finding[] = isSentBefore
      ? [...one.findings, { code: 'sentBefore' }]
      : [...one.findings];
    return {
      importState,
      validations: findings.map((finding) => importValidationOf(finding, language)),
      employees:
        importState === importStates.REJECTED
          ? []
          : one.employees.map((employee) => this.recordOf(employee, language)),
      planMaxAllowedLoans: this.census.accounts.terms.maxLoans,
    };
  }
  private recordOf(employee: ImportedEmployee, language: Language): ImportedEmployee {
    const loans = this.accountOf(employee)?.loans ?? [];
    return {
      ...employee,
      contributions: contributionsWithTypes(employee, language),
      loans: employee.loans?.map((loan) => {
        const ownLoan =
          loans.find(({ terms }) => terms.order === loan.loanNumber) ??
          loans.find(({ status }) => status === 'repayment');
        return ownLoan ? { ...loan, loanAmountDefault: dollarsOf(ownLoan.nextAmount) } : loan;
      }),
      impactedColumns: this.invalidColumnsIn(employee),
    };
  }
  private accountOf({ employeeNumber }: ImportedEmployee): Account | undefined {
    const member = this.census.find(employeeNumber);
    return member && this.census.accounts.accountOf(member);
  }

  /** Returns the columns with invalid values. */
  private invalidColumnsIn(employee: ImportedEmployee): string[] {
    const { salary, hours, socSecWages, contributions = [], loans = [] } = employee;
    const ownContributions = sumBy(contributions, ({ contributionCode, amount }) =>
      contributionCode === 'MAT' ? 0 : centsOf(amount),
    );
    const areAmounts = contributions.every(({ amount }) => isAmount(amount));
    const exceedPay = isAmount(salary) && ownContributions > centsOf(salary);
    const invalidColumns: (string | false)[] = [
      !isAmount(salary) && importColumns.SALARY,
      !isAmount(hours) && importColumns.HOURS,
      !isAmount(socSecWages) && importColumns.SOC_SEC_WAGES,
      (!areAmounts || exceedPay) && importColumns.CONTRIBUTIONS,
    ];
    const employeeLoans = loans.length > 0 ? (this.accountOf(employee)?.loans ?? []) : [];
    for (const { loanColumn, loanNumber, loanAmount } of loans) {
      const loan = employeeLoans.find(({ terms }) => terms.order === loanNumber);
      const isSecond = loanColumn !== 'A';
      const isTwice = loans.some(
        (other) => other.loanColumn !== loanColumn && other.loanNumber === loanNumber,
      );
      if (!loan || isTwice)
        invalidColumns.push(isSecond ? importColumns.LOAN_NUMBER_2 : importColumns.LOAN_NUMBER_1);
      if (!isAmount(loanAmount) || (loan && centsOf(loanAmount) > loan.amountLeftToPay))
        invalidColumns.push(
          isSecond ? importColumns.LOAN_PAYMENT_AMOUNT_2 : importColumns.LOAN_PAYMENT_AMOUNT_1,
        );
    }
    return invalidColumns.filter((column) => column !== false);
  }

  /** Changes an employee's entry. Returns an error code if that isn't possible. */
  change(one: Import, employeeNumber: number, change: EntryChange): string | undefined {
    const index = one.employees.findIndex((employee) => employee.employeeNumber === employeeNumber);
    const entry = one.employees[index];
    if (!entry) return 'employeeNumber.Invalid';
    const {
      salary = entry.salary,
      hours = entry.hours,
      socSecWages = entry.socSecWages,
      contributions = [],
      loans = [],
    } = change;
    const figures = [
      change.salary,
      change.hours,
      change.socSecWages,
      ...contributions.map(({ amount }) => amount),
      ...loans.flatMap(({ loanNumber, loanAmount }) => [loanNumber, loanAmount]),
    ];
    const isValid = (figure: unknown) =>
      figure === undefined || figure === null || isAmount(figure);
    if (!figures.every(isValid)) return 'amount.Invalid';
    one.employees[index] = {
      ...entry,
      salary,
      hours,
      socSecWages,
      contributions: entry.contributions?.map((old) => ({
        ...old,
        ...contributions.find(({ contributionCode }) => contributionCode === old.contributionCode),
      })),
      loans: entry.loans?.map((old) => ({
        ...old,
        ...loans.find(({ loanColumn }) => loanColumn === old.loanColumn),
      })),
    };
    return undefined;
  }

  reviewOf(
    { employees }: Import,
    language: Language,
    { maskedBankAccount }: BankInfo,
  ): ImportReview {
    const contributions = employees.flatMap((employee) =>
      contributionsWithTypes(employee, language),
    );
    const loans = sumBy(employees, (employee) =>
      sumBy(employee.loans ?? [], ({ loanAmount }) => centsOf(loanAmount)),
    );
    const sums = contributionCodes
      .filter((code) => contributions.some(({ contributionCode }) => contributionCode === code))
      .map((contributionCode) => ({
        contributionCode: contributionCode as string,
        contributionType: contributionKinds[contributionCode][language] as string,
        cents: sumBy(contributions, (one) =>
          one.contributionCode === contributionCode ? centsOf(one.amount) : 0,
        ),
      }));
    if (loans > 0)
      sums.push({
        contributionCode: loanKind.code,
        contributionType: loanKind[language],
        cents: loans,
      });
    const totalOf = (part: 'salary' | 'hours' | 'socSecWages') =>
      dollarsOf(sumBy(employees, (one) => centsOf(one[part])));
    return {
      total: dollarsOf(sumBy(sums, ({ cents }) => cents)),
      totalSalary: totalOf('salary'),
      totalHours: totalOf('hours'),
      totalSocSecWages: totalOf('socSecWages'),
      contributionAmounts: sums.map(({ cents, ...one }) => ({ ...one, amount: dollarsOf(cents) })),
      maskedBankAccount,
    };
  }
  /**
   * Sends the payroll and returns its confirmation number. Returns undefined if the import isn't
   * validated yet.
   */
  submit(one: Import): string | undefined {
    if (this.readinessOf(one) !== importStates.VALIDATED) return undefined;
    one.confirmationNumber = this.payrolls.send(one.checkDate, one.employees);
    return one.confirmationNumber;
  }

  private get now(): number {
    return this.world.now().getTime();
  }
}

const repaidByPayroll = ({ loans }: Account) =>
  loans.filter(({ status, terms }) => status === 'repayment' && !terms.account);
const contributionsWithTypes = ({ contributions = [] }: ImportedEmployee, language: Language) =>
  contributions.map((one) => {
    const code = contributionCodes.find((known) => known === one.contributionCode);
    return { ...one, contributionType: code && contributionKinds[code][language] };
  });
