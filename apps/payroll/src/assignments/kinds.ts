import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';

/** What all earnings in a row of a check share. */
export type RowAssignmentKind = 'organization' | 'job' | 'laborAssignment' | 'state' | 'local';
/** What is chosen for a single earning. A rate or an amount can also be typed. */
export type LineAssignmentKind = 'shift' | 'classCode' | 'overtimeFactor' | 'rate' | 'amount';
export type AssignmentKind = RowAssignmentKind | LineAssignmentKind;

/** The row or earning that a choice applies to. */
export interface AssignmentTarget {
  check: PayrollCheck;
  /** The `displaySeq` of the row's lines. */
  row: number;
  /** The earning, if the choice applies to only one. */
  line?: PayComponent;
}

export interface CellSelectorProps extends AssignmentTarget {
  kind: AssignmentKind;
  /** Called after the choice was stored on the check, which then has unsaved changes. */
  onChoose?(): void;
  /** Called after every close, also after a choice. The cell has the focus again. */
  onClose(): void;
}
