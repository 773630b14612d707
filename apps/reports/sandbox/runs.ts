import { addDays, type Day, dayOf } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import { markSandboxOnly, type SandboxUserRequest } from '@vandrel/sandbox/area';
import { type Company, type World, worksFor } from '@vandrel/sandbox/world';
import { compact, groupBy, memoize, orderBy, partition, range } from 'es-toolkit';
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
  /**
   * The start of a run that is still in progress when the user opens the list for the first time.
   */
  runningSince?: number;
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

const everyone = (title: string): Group => ({ name: title, includes: () => true });

type Asked = Pick<SandboxUserRequest, 'world' | 'user' | 'language'>;

/** Returns the runs of a report, the latest first. */
export function runsOf(asked: Asked, company: Company, report: Report): Run[] {
  const { deleted } = asked.world.book('reports', company);
  const regularRuns = report.isOnDemand ? [] : regularRunsOf(asked.world, company, report);
  const runs = [
    ...regularRuns.filter(({ id }) => !deleted.has(id)),
    ...userRunsOf(asked, company, report),
  ];
  return orderBy(runs, ['ranAt'], ['desc']);
}

/**
 * Returns the runs that users have started. A user sees only those whose companies they may all run
 * the report for.
 */
function userRunsOf({ world, user }: Asked, company: Company, report: Report): Run[] {
  const canSeeReport = (caid: string) =>
    worksFor(user, caid) &&
    reportsOf({ world, user }, world.company(caid)!).some(({ id }) => id === report.id);
  const ownRuns = ownRunsOf(world).filter(({ options: { renditionId, clients } }) => {
    const isOfCompany = clients.some(({ caid }) => caid === company.caid);
    return (
      renditionId === report.id && isOfCompany && clients.every(({ caid }) => canSeeReport(caid))
    );
  });
  // This report always fails, so that failures can be tried.
  const finalStatus = report.id === 'CMPRPT' ? 'ERROR' : 'COMPLETE';
  return ownRuns.map((own): Run => {
    const { id, ranAt, options } = own;
    return {
      id,
      report,
      own,
      ranAt,
      company: world.company(options.clients[0]!.caid)!,
      when: dayOf(ranAt, company.zone),
      format: (options['outputFormat'] as FileFormat | undefined) ?? report.formats[0]!,
      status: hasRun(world.now(), ranAt) ? finalStatus : 'PROCESSING',
    };
  });
}

interface RegularRun extends Pick<Run, 'when' | 'format' | 'ranAt' | 'group'> {
  /** The part of the id that differs between the runs of a report. */
  key: string;
}

/** Returns the runs that start by themselves: after each payroll, or at the end of a day. */
function regularRunsOf(world: World, company: Company, report: Report): Run[] {
  const book = world.book('reports', company);
  const run = ({ key, group = report.group, ...more }: RegularRun): Run => ({
    id: [report.id, company.caid, key, more.format].join('.'),
    report,
    company,
    group,
    status: 'COMPLETE',
    ...more,
  });
  return subjects[report.subject].about === 'people' ? daily() : afterPayrolls();

  /**
   * Returns runs at the end of each day. In small companies, where little changes, they run once a
   * week.
   */
  function daily(): Run[] {
    const isEachDay = company.headcount > 100 && !report.group;
    const count = isEachDay ? 500 : 60;
    const interval = isEachDay ? 1 : 7;
    const yesterday = addDays(company.today, -1);
    return range(count).flatMap((index) => {
      const when = addDays(yesterday, -index * interval);
      const ranAt = Date.parse(`${when}T23:30:00Z`);
      return report.formats.map((format) => run({ key: when, when, format, ranAt }));
    });
  }

  function afterPayrolls(): Run[] {
    const payrolls = world.book('payroll', company).releasedPayPeriods;
    const usualRuns = payrolls.flatMap((payroll) => {
      const { entityKey } = payroll.primaryId;
      const ranAt = Math.min(
        Date.parse(payroll.submitDateTime ?? payroll.submitDate.day),
        book.since - 180 * minute,
      );
      const wholeRuns = report.formats.map((format, index) =>
        run({ key: entityKey, when: payroll, format, ranAt: ranAt - index * 7 * minute }),
      );
      const groups = report.group ? [] : groupsOf(company).slice(-2);
      const groupRuns = groups.map((group, index) =>
        run({
          key: `${entityKey}-${index}`,
          when: payroll,
          format: 'PDF',
          ranAt: ranAt + (20 + index * 9) * minute,
          group,
        }),
      );
      return [...wholeRuns, ...groupRuns];
    });
    const [latest] = payrolls;
    const hasUnusualRuns = latest && report.id === 'ODOVTM';
    return hasUnusualRuns ? [...usualRuns, ...unusualRuns(latest)] : usualRuns;
  }

  /** Returns a run in progress, a failed one, and one without a file. */
  function unusualRuns(payroll: PayPeriod): Run[] {
    const now = world.now();
    book.runningSince ??= now.getTime();
    const about = { when: payroll, format: 'PDF' } as const;
    const again = run({
      ...about,
      key: 'again',
      ranAt: book.runningSince,
      group: everyone('Everyone'),
    });
    const failed = run({
      ...about,
      key: 'failed',
      ranAt: book.since - 90 * minute,
      group: everyone('Everyone, by week'),
    });
    const empty = run({
      ...about,
      key: 'nobody',
      ranAt: book.since - 120 * minute,
      group: { name: 'Seasonal staff', includes: () => false },
    });
    return [
      { ...again, status: hasRun(now, book.runningSince) ? 'COMPLETE' : 'PROCESSING' },
      { ...failed, status: 'ERROR' },
      empty,
    ];
  }
}

/** Returns a function that returns the ids of the employees whom the user may see in a company. */
const visibleWeidsFor = ({ user }: Asked) =>
  memoize((company: Company) => {
    const visible = company.everybody.filter((person) => isInAccessGroup(user, company, person));
    return new Set(visible.map(({ weid }) => weid));
  });

export function sheetOf(
  asked: Asked,
  { report, company, when, group, own }: Run,
  visibleWeids = visibleWeidsFor(asked),
): ReportSheet {
  if (own) return sheetWith(asked, report, own.options, visibleWeids);
  const { world } = asked;
  const subject: Subject = subjects[report.subject];
  const days = typeof when === 'string' ? when : `${when.startDate.day} – ${when.endDate.day}`;
  const groupName = !report.group && group?.name;
  return {
    title: inLanguage(asked, report.text),
    subtitle: compact([company.name, groupName, days]).join(' · '),
    columns: subject.columns.map(({ text }) => inLanguage(asked, text)),
    rows: subject
      .rows({
        world,
        company,
        when,
        isIncluded: (person) =>
          visibleWeids(company).has(person.weid) && (group?.includes(person) ?? true),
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
function keyFiguresOf(
  asked: Asked,
  { report, when, own }: Run,
  sheet: ReportSheet,
): RunKeyFigure[] {
  const { rows } = sheet;
  const { about, columns }: Subject = subjects[report.subject];
  const rowCount = { value: rows.length, dataTypeCode: 'TEXT' } as const;
  if (about === 'people')
    return own ? [] : [{ ...rowCount, screenLabelName: 'EMPLOYEE_COUNT', typeCode: 'PRIM' }];
  const sums = columns.flatMap(({ text, total }): RunKeyFigure[] => {
    if (!total) return [];
    const column = sheet.columns.indexOf(inLanguage(asked, text));
    const cells = own ? [sheet.totals?.[column]] : rows.map((row) => row[column]);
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
  const hasTransactions = !own && columns[0] === nameColumn;
  if (!hasTransactions) return figures;
  const screenLabelName = report.subject === 'deductions' ? 'DEDUCTIONS' : 'CHECKS';
  return [...figures, { ...rowCount, screenLabelName, typeCode: 'DETL' }];
}

export function transactionsOf(asked: Asked, run: Run): ReportTransaction[] {
  const { columns }: Subject = subjects[run.report.subject];
  if (columns[0] !== nameColumn || run.own) return [];
  return sheetOf(asked, run).rows.map((row) => ({
    quickAnswerFields: columns.flatMap(({ total }, index) => {
      const isName = index === 0;
      const screenLabelName = isName ? 'EMPLOYEE_NAME' : total;
      if (!screenLabelName) return [];
      return {
        screenLabelName,
        value: isName ? `${row[index]}` : Number(row[index]),
        dataTypeCode: typeOf(screenLabelName),
        displayPosition: 1,
        displayOrder: index + 1,
      };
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
  const [customized, standard] = partition(
    records,
    ({ customInfo }) => customInfo?.customReport === true,
  );
  const byDayAndCompany = groupBy(customized, ({ runDate, clientIds }) =>
    [runDate!.slice(0, 10), ...(clientIds ?? [])].join('.'),
  );
  const groups = Object.entries(byDayAndCompany).map(([key, childReports]): ReportResult => {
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
  return orderBy([...standard, ...groups], ['runDate'], ['desc']);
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
  const visibleWeids = visibleWeidsFor(asked);
  return runs.map((run) => {
    const { id, report, company, format, status, ranAt, group, own } = run;
    const sheet = status === 'COMPLETE' ? sheetOf(asked, run, visibleWeids) : undefined;
    const isEmpty = sheet?.rows.length === 0;
    const isCustom = group !== undefined || own !== undefined;
    const isFinished = sheet !== undefined && !isEmpty;
    // Like some services, it leaves out the status of finished CSV files.
    const hasCustomInfo = isCustom || !isFinished || format !== 'CSV';
    const record: ReportResult = {
      id,
      reportId: group && !report.group ? customRenditionOf(report.id) : report.id,
      reportName: inLanguage(asked, report.text),
      ...(hasCustomInfo && {
        customInfo: {
          ...(isCustom && { name: nameOf(asked, run), customReport: true }),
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
      ...(isFinished && { quickAnswers: keyFiguresOf(asked, run, sheet) }),
    };
    return markSandboxOnly(record, 'id', 'presetId', 'startDateMs', 'endDateMs', 'securityGuids');
  });
}
