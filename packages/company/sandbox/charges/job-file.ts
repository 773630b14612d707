import { filledCsvLinesOf } from '@vandrel/sandbox/cells';
import { importStatuses, jobFileColumns } from '../../src/codes/codes';
import { StateGeoAreaType } from '../../src/geo-areas/geo-areas';
import type { CompanyJob, JobScan } from '../../src/records/records';
import { dateIn } from '../days';
import { message, type Refusal } from '../messages';
import type { ChargeDetails } from './charges';
import { type JobFault, type Jobs, segmentColumns } from './jobs';

const largest = 5 * 1024 * 1024;

type Column = keyof typeof jobFileColumns;
const isHead = (head: string, name: string) => head.toLowerCase() === name.toLowerCase();
function columnOf(head: string): Column | undefined {
  const own = segmentColumns.find(({ name }) => isHead(head, name))?.segment;
  return (
    own ??
    (Object.keys(jobFileColumns) as Column[]).find((column) => isHead(head, jobFileColumns[column]))
  );
}

/** Reads the columns whose cells aren't plain text. Undefined means that the value is unknown. */
const readers = (
  charges: ChargeDetails,
): { [C in Column]?: (text: string) => CompanyJob[C] | undefined } => ({
  startDate: dateIn,
  endDate: dateIn,
  shift: (text) => charges.shifts.find(({ name }) => isHead(text, name)),
  taxStates(text) {
    const state = StateGeoAreaType.find(
      ({ name, abbreviation }) => isHead(text, name) || isHead(text, abbreviation),
    );
    return state && { stateType: { id: state.id } };
  },
  workerCompClassCode: (text) =>
    charges.classCodes.find(
      ({ classcode: { code, suffix = '' } }) =>
        `${code} ${suffix}`.trim() === text.replace(/^[A-Z]{2} /, ''),
    ),
});

/** Reads the jobs in a file, but doesn't save them. */
export function scanJobFile(
  text: string,
  jobs: Jobs,
  charges: ChargeDetails,
  language: 'en' | 'es',
): JobScan {
  const failed = (refusal: Refusal): JobScan => ({
    status: importStatuses.FAILED,
    data: { jobs: [], messages: [message(refusal, language)] },
  });
  if (text.length > largest) return failed({ id: 'FILE210' });
  const [head = [], ...lines] = filledCsvLinesOf(text);
  if (lines.length === 0) return failed({ id: 'FILE208' });
  const columns = head.map(columnOf);
  if (!segmentColumns.some(({ segment }) => columns.includes(segment)))
    return failed({ id: 'FILE209', args: [jobFileColumns.segmentOne] });

  const readerOf = readers(charges);
  const others: CompanyJob[] = jobs.records;
  const found = lines.map((cells, index) => {
    const sent: Record<string, unknown> = {};
    const unread: JobFault[] = [];
    for (const [place, column] of columns.entries()) {
      const cell = cells[place];
      if (!column || !cell) continue;
      const reader = readerOf[column];
      sent[column] = reader ? reader(cell) : cell;
      const isDay = column === 'startDate' || column === 'endDate';
      if (sent[column] === undefined)
        unread.push({ field: column, refusal: { id: isDay ? 'DAY203' : 'GONE201', args: [cell] } });
    }
    const { job, faults } = jobs.read(sent, others);
    others.push(job);
    const all = [...unread, ...faults].map(({ field, refusal }) => ({
      field,
      message: message(refusal, language),
    }));
    return { line: index + 2, job, faults: all };
  });
  const isClean = found.every(({ faults }) => faults.length === 0);
  return {
    status: isClean ? importStatuses.READY : importStatuses.WITH_ERRORS,
    data: { jobs: found, messages: [] },
  };
}
