import { PDFDocument } from '@cantoo/pdf-lib';
import { fileNameIn } from '@vandrel/framework/file-answer';
import { createSandbox } from '@vandrel/sandbox';
import { sum, sumBy } from 'es-toolkit';
import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import type { ReportArtifact, ReportResult } from '../src/data/records';

function startSandbox(username = 'admin', sandbox = createSandbox(username)) {
  const ask = (address: string, method = 'GET') =>
    sandbox.fetch(`/reporting-rem/${address}`, { method });
  const read = async (address: string) => {
    const answer = await ask(address);
    return answer.json();
  };
  const library = (...caids: string[]): Promise<ReportArtifact[]> =>
    read(`reports?${caids.map((caid) => `caid=${caid}`).join('&')}`);
  const runs = (report: string, caid = 'A10071'): Promise<ReportResult[]> =>
    read(`reports/${report}/results?caid=${caid}`);
  const files = (ofRuns: readonly ReportResult[], { merge = false } = {}) =>
    ask(`results/files?${ofRuns.map(({ id }) => `id=${id}`).join('&')}&merge=${merge}`);
  const fileContents = async (...request: Parameters<typeof files>) => {
    const answer = await files(...request);
    return new Uint8Array(await answer.arrayBuffer());
  };
  return { ...sandbox, ask, library, runs, files, fileContents };
}
const pageCountOf = async (file: Uint8Array) => {
  const pdf = await PDFDocument.load(file);
  return pdf.getPageCount();
};

test('Report files and key figures match their payroll', async () => {
  const { world, runs, fileContents } = startSandbox('group');
  const book = world.book('payroll', 'A10120');
  const [latest, former] = book.releasedPayPeriods;
  // If a check is reversed, the report has to show that.
  const payee = book.payeesOf(latest!)[0]!;
  book.voidCheck(latest!, payee, book.checksOf(latest!, payee)[0]!);
  const allRuns = await runs('ODPR13', 'A10120');
  for (const payroll of [latest!, former!]) {
    const people = book.payeesOf(payroll).filter(({ worker }) => worker);
    const { amount } = book.totalsOf(payroll, people);
    const runsOfPayroll = allRuns.filter(
      ({ customInfo, quickAnswers = [] }) =>
        !customInfo?.customReport &&
        quickAnswers.some(({ value }) => value === payroll.checkDate.day),
    );
    const csv = runsOfPayroll.find(({ fileFormat }) => fileFormat === 'CSV')!;
    const xlsx = runsOfPayroll.find(({ fileFormat }) => fileFormat === 'XLSX')!;
    expect(csv.quickAnswers).toContainEqual(
      expect.objectContaining({ screenLabelName: 'TOTAL_GROSS', value: Number(amount) }),
    );

    const text = strFromU8(await fileContents([csv]));
    const [head, ...lines] = text.split('\r\n');
    expect(head).toContain('"Gross pay"');
    const rows = lines.map((line) => line.slice(1, -1).split('","'));
    const grossPay = sumBy(rows, ([, , gross]) => Number(gross));
    expect(grossPay).toBeCloseTo(Number(amount), 2);

    const archive = unzipSync(await fileContents([xlsx]));
    const sheet = strFromU8(archive['xl/worksheets/sheet1.xml']!);
    expect(sheet.match(/<row>/g)).toHaveLength(lines.length + 1);
    expect(sheet).toContain('&lt;script&gt;');
  }
});

test('PDF files are merged into one, and other files are added beside it', async () => {
  const { runs, files, fileContents } = startSandbox();
  const allRuns = await runs('ODPR13');
  const runsWithFiles = allRuns.filter(({ hasFiles }) => hasFiles);
  const pdfs = runsWithFiles.filter(({ fileFormat }) => fileFormat === 'PDF').slice(0, 3);
  const pageCounts = await Promise.all(
    pdfs.map(async (run) => pageCountOf(await fileContents([run]))),
  );
  const merged = await files(pdfs, { merge: true });
  expect(merged.headers.get('content-type')).toBe('application/pdf');
  const mergedContents = new Uint8Array(await merged.arrayBuffer());
  expect(await pageCountOf(mergedContents)).toBe(sum(pageCounts));

  const csv = runsWithFiles.find(({ fileFormat }) => fileFormat === 'CSV')!;
  const mergedArchive = unzipSync(await fileContents([...pdfs, csv], { merge: true }));
  const extensions = Object.keys(mergedArchive).map((name) => name.split('.').at(-1));
  expect(extensions).toEqual(['pdf', 'csv']);
  const archive = unzipSync(await fileContents([...pdfs, csv]));
  expect(Object.keys(archive)).toHaveLength(4);
});

test('A report file is named after the date of its run in the company’s time zone', async () => {
  const { world, runs, files } = startSandbox();
  const [latest] = world.book('payroll', 'A10088').releasedPayPeriods;
  const [latestRun] = await runs('ODPR13', 'A10088');
  const { headers } = await files([latestRun!]);
  expect(fileNameIn(headers.get('content-disposition')!)).toContain(latest!.submitDate.day);
});

test('A report run is ready after some seconds, and a run without a file says why', async () => {
  const { world, runs, files } = startSandbox();
  const refusalOf = async (run: ReportResult) => {
    const answer = await files([run]);
    const { messages } = await answer.json();
    return messages[0].messageId;
  };
  const before = await runs('ODOVTM');
  const withStatus = (status: string) =>
    before.filter(({ customInfo }) => customInfo?.reportStatus === status);
  const [running] = withStatus('PROCESSING');
  const [failed] = withStatus('ERROR');
  const empty = withStatus('COMPLETE').find(({ hasFiles }) => !hasFiles);
  const rosterRuns = await runs('HREEDD');
  expect(await refusalOf(running!)).toBe('REPORT_NOT_READY');
  expect(await refusalOf(failed!)).toBe('REPORT_FAILED');
  expect(await refusalOf(empty!)).toBe('REPORT_HAS_NO_FILE');
  expect(await refusalOf(rosterRuns.at(-1)!)).toBe('REPORT_FILE_EXPIRED');

  world.advanceClock(9000);
  const after = await runs('ODOVTM');
  const finished = after.find(({ id }) => id === running!.id)!;
  expect(finished).toMatchObject({
    hasFiles: true,
    customInfo: { reportStatus: 'COMPLETE' },
    runDate: running!.runDate,
  });
  const download = await files([finished]);
  expect(download.status).toBe(200);
});

test('Only runs of custom reports can be deleted, and several are deleted all together or not at all', async () => {
  const { ask, runs, files } = startSandbox();
  const allRuns = await runs('ODPR13');
  const [custom, otherCustom] = allRuns.filter(({ customInfo }) => customInfo?.customReport);
  const standard = allRuns.find(({ customInfo }) => !customInfo?.customReport);
  const statusOfDeletion = async (...deleted: (ReportResult | undefined)[]) => {
    const query = deleted.map((run) => `id=${run!.id}`).join('&');
    const answer = await ask(`results?${query}`, 'DELETE');
    return answer.status;
  };
  expect(await statusOfDeletion(custom, standard)).toBe(422);
  expect(await runs('ODPR13')).toHaveLength(allRuns.length);

  expect(await statusOfDeletion(custom)).toBe(204);
  // A run that is already deleted causes no error.
  expect(await statusOfDeletion(custom, otherCustom)).toBe(204);
  expect(await runs('ODPR13')).toHaveLength(allRuns.length - 2);
  const download = await files([custom!]);
  expect(download.status).toBe(404);
});

test('Favorites belong to the user, and mark a report in all companies', async () => {
  const { world, ask, library, files, runs } = startSandbox('group');
  const favoritesIn = async (...caids: string[]) => {
    const reports = await library(...caids);
    return reports.filter(({ isFavorite }) => isFavorite).map(({ reportTypeID }) => reportTypeID);
  };
  expect(await library('A10120')).toHaveLength(500);
  const added = await ask('favorites/RETPD?isSet=false', 'PUT');
  expect(added.status).toBe(204);
  const unknown = await ask('favorites/NOBODYS?isSet=false', 'PUT');
  expect(unknown.status).toBe(404);
  expect(await favoritesIn('A10121', 'A10120')).toEqual(['RETPD']);

  const [contacts] = await runs('EMPDTC', 'A10120');
  await files([contacts!]);
  const reports = await library('A10121');
  const opened = reports.filter(({ lastOpenedDate }) => lastOpenedDate);
  expect(opened.map(({ reportTypeID }) => reportTypeID)).toEqual(['EMPDTC']);

  world.sessions.get('group')!.user = world.users.find(({ username }) => username === 'staff')!;
  expect(await favoritesIn('A10120')).toEqual([]);
});

test('A report contains no data that its reader can’t see elsewhere', async () => {
  const staff = startSandbox('staff');
  const [registerOfCaterer] = await staff.runs('ODPR13', 'A10088');
  const advisor = startSandbox('advisor');
  const library = await advisor.library('A10088');
  expect(library.map(({ reportTypeID }) => reportTypeID)).not.toContain('ODPR13');
  const download = await advisor.files([registerOfCaterer!]);
  expect(download.status).toBe(403);
  const ofOtherCompany = await advisor.ask('reports?caid=A10071&caid=A10120');
  expect(ofOtherCompany.status).toBe(403);

  const supervisor = startSandbox('supervisor');
  const [rosterOfTeam] = await supervisor.runs('HREEDD');
  const [wholeRoster] = await startSandbox().runs('HREEDD');
  const headcountIn = (run: ReportResult | undefined) => Number(run!.quickAnswers![0]!.value);
  expect(headcountIn(rosterOfTeam)).toBeLessThan(headcountIn(wholeRoster));
});
