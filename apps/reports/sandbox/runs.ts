import { addDays, type Day, dayOf } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import { markSandboxOnly, type SandboxUserRequest } from '@vandrel/sandbox/area';
import { type Company, worksFor } from '@vandrel/sandbox/world';
import { groupBy, memoize, orderBy, partition, range } from 'es-toolkit';
import type {
  FileFormat,
  QuickAnswerName,
  ReportResult,
  ReportStatus,
  ReportTransaction,
  RunKeyFigure,
} from '../src/data/records';
import type { ReportSheet } from './file-types';
import {
  customRenditionOf,
  type Group,
  groupsOf,
  type Report,
  reportsOf,
  requiredRightsOf,
} from './library';
import { sheetWith } from './option-sheet';
import { type OwnRun, ownRunsOf } from './own-runs';
import { inLanguage, nameColumn, type PayPeriod, type Subject, subjects, sumOf } from './subjects';

/**
 * The data that is stored about a company's reports. All other data is calculated from its payrolls
 * and employees.
 */
interface ReportsBook {
  readonly since: number;
  /** The ids of deleted runs. */
  readonly deleted: Set<string>;
  /** When the run began that seems to be in progress as the user opens the list. */
  begunAt?: number;
}
declare module '@vandrel/sandbox/world' {
  interface Books {
    reports: ReportsBook;
  }
}

export interface Run {
  id: string;
  report: Report;
  company: Company;
  when: PayPeriod | Day;
  format: FileFormat;
  ranAt: number;
  status: ReportStatus;
  /** Set if the run includes only a part of the employees. */
  group?: Group;
  /** Set if a user has started the run with options. */
  own?: OwnRun;
}

const minute = 60_000;
const day = 86_400_000;
/** How long a run takes, in milliseconds. */
const runningTime = 8000;
const hasRun = (now: Date, ranAt: number) => now.getTime() >= ranAt + runningTime;
/** True if the file is no longer available. Files are kept for a year. */
export const isExpired = ({ ranAt }: Run, now: Date) => ranAt < now.getTime() - 365 * day;

const everyone = (title: string): Group => ({ name: title, has: () => true });

type Asked = Pick<SandboxUserRequest, 'world' | 'user' | 'language'>;

/** Returns the runs of a report, the latest first. */
export function runsOf({ world, user }: Asked, company: Company, report: Report): Run[] {
  const book = world.book('reports', company);
  const run = (
    key: string,
    when: PayPeriod | Day,
    format: FileFormat,
    ranAt: number,
    group = report.group,
  ): Run => ({
    id: [report.id, company.caid, key, format].join('.'),
    report,
    company,
    when,
    format,
    ranAt,
    group,
    status: 'COMPLETE',
  });
  const regular = () => (subjects[report.subject].about === 'people' ? daily() : afterPayrolls());
  return orderBy(
    [...(report.isOnDemand ? [] : regular()).filter(({ id }) => !book.deleted.has(id)), ...asked()],
    [({ ranAt }) => ranAt],
    ['desc'],
  );

  /**
   * Returns the runs that users have started. A user sees only those whose companies they may all
   * run the report for.
   */
  function asked(): Run[] {
    const isSeen = (caid: string) =>
      worksFor(user, caid) &&
      reportsOf({ world, user }, world.company(caid)!).some(({ id }) => id === report.id);
    const mine = ownRunsOf(world).filter(({ options: { renditionId, clients } }) => {
      return (
        renditionId === report.id &&
        clients.some(({ caid }) => caid === company.caid) &&
        clients.every(({ caid }) => isSeen(caid))
      );
    });
    return mine.map((own): Run => {
      const { id, ranAt, options } = own;
      const status = report.id === 'CMPRPT' ? 'ERROR' : 'COMPLETE';
      return {
        id,
        report,
        own,
        ranAt,
        company: world.company(options.clients[0]!.caid)!,
        when: dayOf(ranAt, company.zone),
        format: (options['outputFormat'] as FileFormat | undefined) ?? report.formats[0]!,
        status: hasRun(world.now(), ranAt) ? status : 'PROCESSING',
      };
    });
  }

  /**
   * Returns runs at the end of each day. In small companies, where little changes, they run once a
   * week.
   */
  function daily(): Run[] {
    const [count, every] = company.headcount > 100 && !report.group ? [500, 1] : [60, 7];
    const yesterday = addDays(company.today, -1);
    return range(count).flatMap((at) => {
      const when = addDays(yesterday, -at * every);
      return report.formats.map((format) =>
        run(when, when, format, Date.parse(`${when}T23:30:00Z`)),
      );
    });
  }

  function afterPayrolls(): Run[] {
    const payrolls = world.book('payroll', company).processed;
    const regular = payrolls.flatMap((payroll) => {
      const { entityKey } = payroll.primaryId;
      const ranAt = Math.min(
        Date.parse(payroll.submitDateTime ?? payroll.submitDate.day),
        book.since - 180 * minute,
      );
      const usual = report.formats.map((format, index) =>
        run(entityKey, payroll, format, ranAt - index * 7 * minute),
      );
      const groups = report.group ? [] : groupsOf(company).slice(-2);
      const own = groups.map((group, index) =>
        run(`${entityKey}-${index}`, payroll, 'PDF', ranAt + (20 + index * 9) * minute, group),
      );
      return [...usual, ...own];
    });
    const [latest] = payrolls;
    return latest && report.id === 'ODOVTM' ? [...regular, ...unusual(latest)] : regular;
  }

  function unusual(payroll: PayPeriod): Run[] {
    book.begunAt ??= world.now().getTime();
    const isRunning = world.now().getTime() < book.begunAt + runningTime;
    const seasonal: Group = { name: 'Seasonal staff', has: () => false };
    return [
      {
        ...run('again', payroll, 'PDF', book.begunAt, everyone('Everyone')),
        status: isRunning ? 'PROCESSING' : 'COMPLETE',
      },
      {
        ...run('failed', payroll, 'PDF', book.since - 90 * minute, everyone('Everyone, by week')),
        status: 'ERROR',
      },
      run('nobody', payroll, 'PDF', book.since - 120 * minute, seasonal),
    ];
  }
}

/** Returns a function that returns the ids of the employees whom the user may see in a company. */
const seenBy = ({ user }: Asked) =>
  memoize((company: Company) => {
    return new Set(
      company.everybody
        .filter((person) => isInAccessGroup(user, company, person))
        .map(({ weid }) => weid),
    );
  });

export function sheetOf(
  asked: Asked,
  { report, company, when, group, own }: Run,
  seen = seenBy(asked),
): ReportSheet {
  if (own) return sheetWith(asked, report, own.options, seen);
  const { world } = asked;
  const subject: Subject = subjects[report.subject];
  const on = typeof when === 'string' ? when : `${when.startDate.day} – ${when.endDate.day}`;
  return {
    title: inLanguage(asked, report.text),
    subtitle: [company.name, group && !report.group ? group.name : '', on]
      .filter(Boolean)
      .join(' · '),
    columns: subject.columns.map(({ text }) => inLanguage(asked, text)),
    rows: subject
      .rows({
        world,
        company,
        when,
        isMeant: (person) => seen(company).has(person.weid) && (group?.has(person) ?? true),
      })
      .map(({ cells }) => cells),
  };
}

const isMoney = (figure: QuickAnswerName) =>
  ['TOTAL_GROSS', 'TOTAL_TAXES', 'TOTAL_DEDUCTIONS', 'TOTAL_NET'].includes(figure);
const typeOf = (figure: QuickAnswerName) => (isMoney(figure) ? 'CURR' : 'TEXT');

/**
 * Returns the key figures of a run: the totals of its columns and, for a payroll, the number of
 * checks or deductions.
 */
function answersOf(asked: Asked, { report, when, own }: Run, sheet: ReportSheet): RunKeyFigure[] {
  const { rows } = sheet;
  const { about, columns }: Subject = subjects[report.subject];
  if (about === 'people')
    return own
      ? []
      : [
          {
            screenLabelName: 'EMPLOYEE_COUNT',
            value: rows.length,
            typeCode: 'PRIM',
            dataTypeCode: 'TEXT',
          },
        ];
  const sums = columns.flatMap(({ text, total }): RunKeyFigure[] => {
    if (!total) return [];
    const at = sheet.columns.indexOf(inLanguage(asked, text));
    const cells = own ? [sheet.totals?.[at]] : rows.map((row) => row[at]);
    if (cells.some((cell) => cell === undefined || cell === '')) return [];
    const value = sumOf(cells.map((cell) => new BigDecimal(cell as number))).asNumber();
    return [{ screenLabelName: total, value, typeCode: 'PRIM', dataTypeCode: typeOf(total) }];
  });
  // Runs with options can include several check dates, so the value is empty. The entry stays
  // nevertheless, because lists show the figures in the order in which they first appear.
  const paidOn = own ? '' : (when as PayPeriod).checkDate.day;
  const figures: RunKeyFigure[] = [
    { screenLabelName: 'CHECK_DATE', value: paidOn, typeCode: 'PRIM', dataTypeCode: 'DATE' },
    ...sums,
  ];
  if (own) return figures;
  const detail = report.subject === 'deductions' ? 'DEDUCTIONS' : 'CHECKS';
  return [
    ...figures,
    ...(columns[0] === nameColumn
      ? [
          {
            screenLabelName: detail,
            value: rows.length,
            typeCode: 'DETL',
            dataTypeCode: 'TEXT',
          } as const,
        ]
      : []),
  ];
}

export function transactionsOf(asked: Asked, run: Run): ReportTransaction[] {
  const { columns }: Subject = subjects[run.report.subject];
  if (columns[0] !== nameColumn || run.own) return [];
  return sheetOf(asked, run).rows.map((row) => ({
    quickAnswerFields: columns.flatMap(({ total }, index) => {
      const screenLabelName = index === 0 ? 'EMPLOYEE_NAME' : total;
      const value = index === 0 ? `${row[index]}` : Number(row[index]);
      return screenLabelName
        ? [
            {
              screenLabelName,
              value,
              dataTypeCode: typeOf(screenLabelName),
              displayPosition: 1,
              displayOrder: index + 1,
            },
          ]
        : [];
    }),
  }));
}

/** Returns the name of a run. Names that users have typed exist in one language only. */
export const nameOf = (asked: Asked, { report, group, own }: Run) =>
  own?.options.reportName.trim() ||
  (group && !report.group ? `${report.text[0]}: ${group.name}` : inLanguage(asked, report.text));

/**
 * Combines customized reports that ran on the same day for the same company into one group, called
 * "By branch".
 */
export function withBranchGroups(asked: Asked, records: readonly ReportResult[]): ReportResult[] {
  const [own, usual] = partition(records, ({ customInfo }) => customInfo?.customReport === true);
  const together = groupBy(own, ({ runDate, clientIds }) =>
    [runDate!.slice(0, 10), ...(clientIds ?? [])].join('.'),
  );
  const groups = Object.entries(together).map(([key, childReports]): ReportResult => {
    const { reportId, reportName, runDate, clientIds, fileFormat } = childReports[0]!;
    const customInfo = {
      name: inLanguage(asked, ['By branch', 'Por sucursal']),
      reportStatus: 'COMPLETE',
    } as const;
    const group: ReportResult = {
      id: `${reportId}.${key}`,
      type: 'REPORT_GROUP',
      childReports,
      customInfo,
      hasFiles: true,
      reportId,
      reportName,
      runDate,
      clientIds,
      fileFormat,
    };
    return markSandboxOnly(group, 'id');
  });
  return orderBy([...usual, ...groups], ['runDate'], ['desc']);
}

/** Returns the first and last day of a run, or nothing for a run about a single day. */
function daysOf({ own, when }: Run): Pick<ReportResult, 'startDateMs' | 'endDateMs'> {
  if (own) {
    const { startDateMs, endDateMs, dateRangeType } = own.options;
    // Reports about a single day get that day as the start date. Their end date has no meaning.
    return { startDateMs, endDateMs: dateRangeType === undefined ? startDateMs : endDateMs };
  }
  if (typeof when === 'string') return {};
  return { startDateMs: Date.parse(when.startDate.day), endDateMs: Date.parse(when.endDate.day) };
}

export function recordsOf(asked: Asked, runs: readonly Run[]): ReportResult[] {
  const seen = seenBy(asked);
  return runs.map((run) => {
    const { id, report, company, format, status, ranAt, group, own } = run;
    const sheet = status === 'COMPLETE' ? sheetOf(asked, run, seen) : undefined;
    const isEmpty = sheet?.rows.length === 0;
    const record: ReportResult = {
      id,
      reportId: group && !report.group ? customRenditionOf(report.id) : report.id,
      reportName: inLanguage(asked, report.text),
      // Like some services, it leaves out the status of finished CSV files.
      ...((group || own || !sheet || isEmpty || format !== 'CSV') && {
        customInfo: {
          ...((group || own) && { name: nameOf(asked, run), customReport: true }),
          reportStatus: status,
        },
      }),
      runDate: new Date(ranAt).toISOString(),
      securityGuids: requiredRightsOf(report.subject),
      clientIds: own
        ? own.options.clients.flatMap(({ caid }) => asked.world.company(caid)!.displayId)
        : [company.displayId],
      ...(own?.presetId && { presetId: own.presetId }),
      ...daysOf(run),
      hasFiles: status !== 'ERROR' && !isEmpty,
      fileFormat: format,
      ...(sheet && !isEmpty && { quickAnswers: answersOf(asked, run, sheet) }),
    };
    return markSandboxOnly(record, 'id', 'presetId', 'startDateMs', 'endDateMs', 'securityGuids');
  });
}
