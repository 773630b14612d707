import { filledCsvLinesOf } from '@vandrel/sandbox/cells';
import { importStatuses, jobFileColumns } from '../../src/codes/codes';
import { StateGeoAreaType } from '../../src/geo-areas/geo-areas';
import type { CompanyJob, JobScan } from '../../src/records/records';
import { dateIn } from '../days';
import { message, type Refusal } from '../messages';
import type { JobOrAssignmentChoices } from './charges';
import { type JobFault, type Jobs, segmentColumns } from './jobs';

/** In characters. */
const maxFileLength = 5 * 1024 * 1024;

type Column = keyof typeof jobFileColumns;
const isSameText = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();
function columnOf(title: string): Column | undefined {
  const ownColumn = segmentColumns.find(({ name }) => isSameText(title, name));
  if (ownColumn) return ownColumn.segment;
  const columns = Object.keys(jobFileColumns) as Column[];
  return columns.find((column) => isSameText(title, jobFileColumns[column]));
}

/** Reads the columns whose cells aren't plain text. Undefined means that the value is unknown. */
const readers = (
  choices: JobOrAssignmentChoices,
): { [C in Column]?: (text: string) => CompanyJob[C] | undefined } => ({
  startDate: dateIn,
  endDate: dateIn,
  shift: (text) => choices.shifts.find(({ name }) => isSameText(text, name)),
  taxStates(text) {
    const state = StateGeoAreaType.find(
      ({ name, abbreviation }) => isSameText(text, name) || isSameText(text, abbreviation),
    );
    return state && { stateType: { id: state.id } };
  },
  workerCompClassCode: (text) =>
    choices.classCodes.find(
      ({ classcode: { code, suffix = '' } }) =>
        `${code} ${suffix}`.trim() === text.replace(/^[A-Z]{2} /, ''),
    ),
});

/** Reads the jobs in a file, but doesn't save them. */
export function scanJobFile(
  text: string,
  jobs: Jobs,
  choices: JobOrAssignmentChoices,
  language: 'en' | 'es',
): JobScan {
  const failed = (refusal: Refusal): JobScan => ({
    status: importStatuses.FAILED,
    data: { jobs: [], messages: [message(refusal, language)] },
  });
  if (text.length > maxFileLength) return failed({ id: 'FILE210' });
  const [titles = [], ...lines] = filledCsvLinesOf(text);
  if (lines.length === 0) return failed({ id: 'FILE208' });
  const columns = titles.map(columnOf);
  if (!segmentColumns.some(({ segment }) => columns.includes(segment)))
    return failed({ id: 'FILE209', args: [jobFileColumns.segmentOne] });

  const readerOf = readers(choices);
  const allJobs: CompanyJob[] = jobs.records;
  const scannedJobs = lines.map((cells, index) => {
    const sentJob: Record<string, unknown> = {};
    const unreadCells: JobFault[] = [];
    for (const [columnIndex, column] of columns.entries()) {
      const cell = cells[columnIndex];
      if (!column || !cell) continue;
      const reader = readerOf[column];
      sentJob[column] = reader ? reader(cell) : cell;
      if (sentJob[column] !== undefined) continue;
      const isDay = column === 'startDate' || column === 'endDate';
      const id = isDay ? 'DAY203' : 'GONE201';
      unreadCells.push({ field: column, refusal: { id, args: [cell] } });
    }
    const { job, faults } = jobs.read(sentJob, allJobs);
    allJobs.push(job);
    const faultRecords = [...unreadCells, ...faults].map(({ field, refusal }) => ({
      field,
      message: message(refusal, language),
    }));
    // Line 1 contains the titles.
    return { line: index + 2, job, faults: faultRecords };
  });
  const isClean = scannedJobs.every(({ faults }) => faults.length === 0);
  return {
    status: isClean ? importStatuses.READY : importStatuses.WITH_ERRORS,
    data: { jobs: scannedJobs, messages: [] },
  };
}
