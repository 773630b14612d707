import type { SubmissionStanding, SubmitPayrollRequest } from '@vandrel/payroll/records';
import { operations } from './operations';
import type { PayrollKey } from './payroll-data-service';
import { PayrollRestService } from './payroll-rest-service';

/** Hands payrolls in, and tells what has become of them. */
export class PayrollSubmissionService extends PayrollRestService {
  static readonly registeredName = 'PayrollSubmissionService';

  getStanding(key: PayrollKey): Promise<SubmissionStanding> {
    return this.read(operations.submission, { ...key });
  }
  /** Sent again under the same id, it is the same submission. */
  submit(key: PayrollKey, request: SubmitPayrollRequest): Promise<SubmissionStanding> {
    return this.read(operations.submitPayroll, { ...key }, request);
  }
}
