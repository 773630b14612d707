import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';

/** What a whole row of a check is assigned to: all its earnings alike. */
export type RowAssignmentKind = 'organization' | 'job' | 'laborAssignment' | 'state' | 'local';
/** What is chosen for one earning. A rate and an amount can be typed, too. */
export type LineAssignmentKind = 'shift' | 'classCode' | 'overtimeFactor' | 'rate' | 'amount';
export type AssignmentKind = RowAssignmentKind | LineAssignmentKind;

/** A cell of the spreadsheet, or the same choice elsewhere. */
export interface AssignmentTarget {
  check: PayrollCheck;
  /** The `displaySeq` of its lines. */
  row: number;
  /** For what is chosen for one earning. */
  line?: PayComponent;
}

export interface CellSelectorProps extends AssignmentTarget {
  kind: AssignmentKind;
  /** The choice stands on the check by now, which counts as unsaved. */
  onChoose?(): void;
  /** However it was closed, also after a choice. The cell has the focus again. */
  onClose(): void;
}
