import type { World } from '@vandrel/sandbox/world';
import type { AllocationOrder, BankInfo } from '../../src/shared/contribution-records';
import type { AreaRequest } from '../asked';
import type { Census } from '../census';
import type { Employer } from '../plans';
import { ComplianceBook } from './compliance';
import { EmployerContributions, type KeptContribution } from './employer-contributions';
import { Imports } from './imports';
import { Payrolls } from './payrolls';
import type { SharedAmount } from './shares';

/** An amount that is being divided among the employees. */
export interface KeptAllocation {
  id: string;
  /** When the calculation is finished, as a timestamp in milliseconds. */
  readyAt: number;
  shared: SharedAmount;
  order?: AllocationOrder;
  employerContribution?: KeptContribution;
  /** The id that the page sent with its request. A retry has the same id. */
  requestId?: string;
}

/** All contributions to a company's accounts, from its payrolls and from the employer. */
export class Contributions {
  readonly payrolls: Payrolls;
  readonly imports: Imports;
  readonly employerContributions: EmployerContributions;
  readonly compliance: ComplianceBook;
  readonly allocations = new Map<string, KeptAllocation>();

  constructor(
    census: Census,
    private readonly employer: Employer,
    private readonly world: World,
  ) {
    const { companyId, isParent = false } = employer;
    this.payrolls = new Payrolls(census, companyId);
    this.imports = new Imports(census, this.payrolls, world);
    this.employerContributions = new EmployerContributions(
      census,
      this.payrolls,
      companyId,
      isParent,
    );
    this.compliance = new ComplianceBook(
      census,
      this.payrolls,
      this.employerContributions,
      employer,
    );
  }

  /** The company's bank account. Missing for companies that only the plan knows. */
  get bankAccount(): BankInfo | undefined {
    const { company } = this.employer;
    const [account] = company ? this.world.book('company', company).profile.bankAccounts : [];
    return (
      account && {
        bankName: account.banks?.[0]?.bankName,
        maskedBankAccount: account.bankAccountNumber,
      }
    );
  }
}

const books = new WeakMap<Census, Contributions>();
/** Returns the contributions of a company. They are created at the first request. */
export function bookOf({
  world,
  census,
  employer,
}: Pick<AreaRequest, 'world' | 'census' | 'employer'>): Contributions {
  const known = books.get(census) ?? new Contributions(census, employer, world);
  books.set(census, known);
  return known;
}
