import type { Day } from '@vandrel/core/day';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { NumberOrText } from './records';

/** A worker in the payroll for whom a file may have hours. */
export interface ImportPreviewWorker {
  id: string;
  /** The company's number for the worker. */
  refNbr: string;
  workerName: string;
  photo?: string;
  /** Workers with a salary get it regardless of the hours in the file. */
  paidBy: 'HOUR' | 'SALARY' | 'UNIT';
}

/** The value for one worker in one column of the file. */
export interface ImportPreviewPayComponent {
  /** Missing if the company has no pay component with the column's name. */
  cltPcId?: string | number;
  name: string;
  measure: 'HOURS' | 'UNITS' | 'AMOUNT';
  /** The text from the file. */
  value: string | null;
}

export interface ImportPreviewCheck {
  id: string;
  /** The name as written in the file. */
  writtenName: string;
  /** Null if no worker matches, or more than one. */
  worker: ImportPreviewWorker | null;
  isSalary: boolean;
  payComponents: ImportPreviewPayComponent[];
}

export interface PreviewTable {
  workerChecks: ImportPreviewCheck[];
  availableWorkers: ImportPreviewWorker[];
  /** The earnings that the user can choose for columns without a match. */
  availableEarnings: Omit<ImportPreviewPayComponent, 'value'>[];
  /** The most hours that one worker can have in the pay period. */
  mostHours: number;
  /**
   * The first and last date in the file, if they are outside the pay period. The file may be for
   * another one.
   */
  otherDays?: { startDate: Day; endDate: Day };
}

/** An uploaded file from which the service creates checks. */
export interface TimeAnalysis {
  id: string;
  status: 'RUNNING' | 'DONE' | 'FAILED';
  preview?: PreviewTable;
  problem?: ServerMessage;
}

export interface ImportedPay {
  workerId: string;
  payComponents: ImportPreviewPayComponent[];
}
/**
 * The gross pay of an imported check. Only the service can calculate it. Null if the user may not
 * see it.
 */
export interface ImportedGross {
  amount: NumberOrText | null;
}
