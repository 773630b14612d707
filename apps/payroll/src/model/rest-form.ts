import type { PayrollCheck } from './payroll-check';

/**
 * A check under the names that the spreadsheet layout and its helpers use. It keeps nothing: whatever is read or set here is the
 * check's own. A pay component needs no such face, since its fields have these names already.
 */
export class RestCheckModel {
  constructor(private readonly check: PayrollCheck) {}

  get id() {
    return this.check.id.entityKey;
  }
  get correlationId() {
    return this.check.id.correlationId;
  }
  get checkSeqNumber() {
    return this.check.checkSequenceNumber;
  }
  get templateId() {
    return this.check.templateId?.entityKey;
  }
  /** The number of rows that its lines take. */
  get maxRowNum() {
    return Math.max(0, ...this.check.payComponents.filter((line) => !line.deleted).map((line) => line.displaySeq + 1));
  }
  get _total() {
    return this.check.total;
  }
  get _isDirty() {
    return this.check.isUIDirty();
  }
  set _isDirty(isDirty: boolean) {
    this.check.setIsUIDirty(isDirty);
  }
  get payEarnings() {
    return this.check.addsToPayEarnings;
  }
  get blockedPayEarnings() {
    return this.check.getAllAddsToPayEarningsIncludingBlocked().filter((line) => line.blocked);
  }
  get deductions() {
    return this.check.getAllDeductions();
  }
  get otherItemEarnings() {
    return this.check.getAllOtherItemEarnings();
  }
}
