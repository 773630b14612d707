import type { Day } from '@vandrel/core/day';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { Figure } from './records';

/** Somebody of the payroll, for whom a file may have hours. */
export interface ImportPreviewWorker {
  id: string;
  /** The number that the company knows them by. */
  refNbr: string;
  workerName: string;
  /** The id of a picture. */
  photo?: string;
  /** Whoever is on a salary gets that, whatever hours the file has. */
  paidBy: 'HOUR' | 'SALARY' | 'UNIT';
}

/** What the file has for somebody in one column. */
export interface ImportPreviewPayComponent {
  /** Absent where the company has nothing of the column's name. */
  cltPcId?: string | number;
  name: string;
  measure: 'HOURS' | 'UNITS' | 'AMOUNT';
  /** As it stands in the file. */
  value: string | null;
}

export interface ImportPreviewCheck {
  id: string;
  /** As it stands in the file. */
  writtenName: string;
  /** None where nobody fits, or more than one. */
  worker: ImportPreviewWorker | null;
  isSalary: boolean;
  payComponents: ImportPreviewPayComponent[];
}

/** The checks that a file would make. */
export interface PreviewTable {
  workerChecks: ImportPreviewCheck[];
  availableWorkers: ImportPreviewWorker[];
  /** What a column can be taken as that fits nothing by its name. */
  availableEarnings: Omit<ImportPreviewPayComponent, 'value'>[];
  /** More hours than the pay period has. */
  mostHours: number;
  /** The first and the last day in the file, where they aren’t those of the pay period: it may be that of another one. */
  otherDays?: { startDate: Day; endDate: Day };
}

/** A file of which the service makes checks. */
export interface TimeAnalysis {
  id: string;
  status: 'RUNNING' | 'DONE' | 'FAILED';
  preview?: PreviewTable;
  /** Why it has failed. */
  problem?: ServerMessage;
}

export interface ImportedPay {
  workerId: string;
  payComponents: ImportPreviewPayComponent[];
}
/** What the checks come to, which the service alone can tell; null for a user who may not see it. */
export interface ImportedGross {
  amount: Figure | null;
}
