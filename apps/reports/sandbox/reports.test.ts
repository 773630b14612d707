import { PDFDocument } from '@cantoo/pdf-lib';
import { fileNameIn } from '@vandrel/framework/file-answer';
import { createSandbox } from '@vandrel/sandbox';
import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import type { ReportArtifact, ReportResult } from '../src/data/records';

function startSandbox(username = 'admin', sandbox = createSandbox(username)) {
  const ask = (address: string, method = 'GET') =>
    sandbox.fetch(`/reporting-rem/${address}`, { method });
  const library = async (...caids: string[]): Promise<ReportArtifact[]> =>
    (await ask(`reports?${caids.map((caid) => `caid=${caid}`).join('&')}`)).json();
  const runs = async (report: string, caid = 'A10071'): Promise<ReportResult[]> =>
    (await ask(`reports/${report}/results?caid=${caid}`)).json();
  const files = (some: readonly ReportResult[], merge = false) =>
    ask(`results/files?${some.map(({ id }) => `id=${id}`).join('&')}&merge=${merge}`);
  return { ...sandbox, ask, library, runs, files };
}
const bytesOf = async (answer: Response) => new Uint8Array(await answer.arrayBuffer());
const pagesOf = async (file: Uint8Array) => (await PDFDocument.load(file)).getPageCount();

test('Report files and key figures match their payroll', async () => {
  const { world, runs, files } = startSandbox('group');
  const book = world.book('payroll', 'A10120');
  const [latest, former] = book.processed;
  // If a check is reversed, the report has to show that.
  const payee = book.payeesOf(latest!)[0]!;
  book.voidCheck(latest!, payee, book.checksOf(latest!, payee)[0]!);
  const all = await runs('ODPR13', 'A10120');
  for (const payroll of [latest!, former!]) {
    const people = book.payeesOf(payroll).filter(({ worker }) => worker);
    const { amount } = book.totalsOf(payroll, people);
    const isOf = ({ customInfo, quickAnswers = [] }: ReportResult) =>
      !customInfo?.customReport &&
      quickAnswers.some(({ value }) => value === payroll.checkDate.day);
    const [csv, xlsx] = ['CSV', 'XLSX'].map(
      (format) => all.find((run) => isOf(run) && run.fileFormat === format)!,
    );
    expect(csv!.quickAnswers).toContainEqual(
      expect.objectContaining({ screenLabelName: 'TOTAL_GROSS', value: Number(amount) }),
    );

    const [head, ...lines] = strFromU8(await bytesOf(await files([csv!]))).split('\r\n');
    expect(head).toContain('"Gross pay"');
    const cents = lines.map((line) => Math.round(Number(line.slice(1, -1).split('","')[2]) * 100));
    expect(cents.reduce((sum, one) => sum + one, 0)).toBe(Math.round(Number(amount) * 100));

    const sheet = strFromU8(
      unzipSync(await bytesOf(await files([xlsx!])))['xl/worksheets/sheet1.xml']!,
    );
    expect(sheet.match(/<row>/g)).toHaveLength(lines.length + 1);
    expect(sheet).toContain('&lt;script&gt;');
  }
});

test('PDF files are merged into one, and other files are added beside it', async () => {
  const { runs, files } = startSandbox();
  const all = (await runs('ODPR13')).filter(({ hasFiles }) => hasFiles);
  const pdfs = all.filter(({ fileFormat }) => fileFormat === 'PDF').slice(0, 3);
  const each = await Promise.all(
    pdfs.map(async (run) => pagesOf(await bytesOf(await files([run])))),
  );
  const merged = await files(pdfs, true);
  expect(merged.headers.get('content-type')).toBe('application/pdf');
  expect(await pagesOf(await bytesOf(merged))).toBe(each.reduce((sum, one) => sum + one, 0));

  const csv = all.find(({ fileFormat }) => fileFormat === 'CSV')!;
  const names = async (merge: boolean) =>
    Object.keys(unzipSync(await bytesOf(await files([...pdfs, csv], merge))));
  expect((await names(true)).map((name) => name.split('.').at(-1))).toEqual(['pdf', 'csv']);
  expect(await names(false)).toHaveLength(4);
});

test('A report file is named after the date of its run in the company’s time zone', async () => {
  const { world, runs, files } = startSandbox();
  const [latest] = world.book('payroll', 'A10088').processed;
  const { headers } = await files((await runs('ODPR13', 'A10088')).slice(0, 1));
  expect(fileNameIn(headers.get('content-disposition')!)).toContain(latest!.submitDate.day);
});

test('A report run is ready after some seconds, and a run without a file says why', async () => {
  const { world, runs, files } = startSandbox();
  const refusal = async (run: ReportResult) =>
    (await (await files([run])).json()).messages[0].messageId;
  const before = await runs('ODOVTM');
  const running = before.find(({ customInfo }) => customInfo?.reportStatus === 'PROCESSING')!;
  expect(await refusal(running)).toBe('REPORT_NOT_READY');
  expect(
    await refusal(before.find(({ customInfo }) => customInfo?.reportStatus === 'ERROR')!),
  ).toBe('REPORT_FAILED');
  expect(
    await refusal(
      before.find(
        ({ hasFiles, customInfo }) => !hasFiles && customInfo?.reportStatus === 'COMPLETE',
      )!,
    ),
  ).toBe('REPORT_HAS_NO_FILE');
  expect(await refusal((await runs('HREEDD')).at(-1)!)).toBe('REPORT_FILE_EXPIRED');

  world.advanceClock(9000);
  const now = (await runs('ODOVTM')).find(({ id }) => id === running.id)!;
  expect(now).toMatchObject({
    hasFiles: true,
    customInfo: { reportStatus: 'COMPLETE' },
    runDate: running.runDate,
  });
  expect((await files([now])).status).toBe(200);
});

test('Only runs of custom reports can be deleted, and several are deleted all together or not at all', async () => {
  const { ask, runs, files } = startSandbox();
  const all = await runs('ODPR13');
  const [own, another] = all.filter(({ customInfo }) => customInfo?.customReport);
  const firms = all.find(({ customInfo }) => !customInfo?.customReport)!;
  expect((await ask(`results?id=${own!.id}&id=${firms.id}`, 'DELETE')).status).toBe(422);
  expect(await runs('ODPR13')).toHaveLength(all.length);
  expect((await ask(`results?id=${own!.id}`, 'DELETE')).status).toBe(204);
  expect((await ask(`results?id=${own!.id}&id=${another!.id}`, 'DELETE')).status).toBe(204);
  expect(await runs('ODPR13')).toHaveLength(all.length - 2);
  expect((await files([own!])).status).toBe(404);
});

test('Favorites belong to the user, and mark a report in all companies', async () => {
  const { world, ask, library, files, runs } = startSandbox('group');
  const marked = (list: readonly ReportArtifact[]) =>
    list.filter(({ isFavorite }) => isFavorite).map(({ reportTypeID }) => reportTypeID);
  expect(await library('A10120')).toHaveLength(500);
  expect((await ask('favorites/RETPD?isSet=false', 'PUT')).status).toBe(204);
  expect((await ask('favorites/NOBODYS?isSet=false', 'PUT')).status).toBe(404);
  await files((await runs('EMPDTC', 'A10120')).slice(0, 1));
  expect(marked(await library('A10121', 'A10120'))).toEqual(['RETPD']);
  const opened = (await library('A10121')).filter(({ lastOpenedDate }) => lastOpenedDate);
  expect(opened.map(({ reportTypeID }) => reportTypeID)).toEqual(['EMPDTC']);

  world.sessions.get('group')!.user = world.users.find(({ username }) => username === 'staff')!;
  expect(marked(await library('A10120'))).toEqual([]);
});

test('A report contains no data that its reader can’t see elsewhere', async () => {
  const staff = startSandbox('staff');
  const [caterers] = await staff.runs('ODPR13', 'A10088');
  const advisor = startSandbox('advisor');
  const library = await advisor.library('A10088');
  expect(library.map(({ reportTypeID }) => reportTypeID)).not.toContain('ODPR13');
  expect((await advisor.files([caterers!])).status).toBe(403);
  expect((await advisor.ask('reports?caid=A10071&caid=A10120')).status).toBe(403);

  const supervisor = startSandbox('supervisor');
  const [roster] = await supervisor.runs('HREEDD');
  const [whole] = await startSandbox().runs('HREEDD');
  expect(Number(roster!.quickAnswers![0]!.value)).toBeLessThan(
    Number(whole!.quickAnswers![0]!.value),
  );
});
