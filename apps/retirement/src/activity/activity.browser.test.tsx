import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { openPageAboutAna } from '../shared/ana-for-tests';
import { rels, retirementApps } from '../shared/codes';

const file = (id: string) => [
  { rel: 'statement', href: `https://plans.example/retirement-rem/ana/files/${id}` },
];
const statement = (year: number, quarter: number) => ({
  id: `${year}-${quarter}`,
  year,
  quarter,
  links: file(`${year}-${quarter}`),
});
const contribution = {
  transactionId: '1',
  date: '2026-03-05',
  activity: 'CONTRIBUTIONS',
  amount: 120.5,
};
const contents = {
  [rels.participantActivity]: { content: { summary: [], transactionHistoryList: [contribution] } },
  [rels.statements]: { content: [statement(2025, 2), statement(2025, 1), statement(2026, 1)] },
};
const open = () => openPageAboutAna(retirementApps.transactions, contents);
const press = (name: string) => page.getByRole('button', { name }).click();

test('A period that ends before it starts shows only an error, and a corrected one loads the activity', async () => {
  await open();
  await expect.element(page.getByText('$120.50')).toBeVisible();
  const requestCount = () => {
    const addresses = vi.mocked(fetch).mock.calls.map(([address]) => `${address}`);
    return addresses.filter((address) => address.includes(rels.participantActivity)).length;
  };
  const countBefore = requestCount();
  await press('Choose a period');
  await page.getByRole('radio', { name: 'Custom dates' }).click();
  await page.getByLabelText('From', { exact: true }).fill('2026-05-02');
  await page.getByLabelText('To', { exact: true }).fill('2026-05-01');
  await press('Show');
  await expect
    .poll(() => page.getByText('The first day has to come before the last one.').all().length)
    .toBe(2);
  expect(requestCount()).toBe(countBefore);
  await page.getByLabelText('To', { exact: true }).fill('2026-05-31');
  await press('Show');
  await expect.element(page.getByText('Activity from May 2, 2026 to May 31, 2026')).toBeVisible();
  expect(vi.mocked(fetch).mock.lastCall![0]).toContain('startDate=2026-05-02&endDate=2026-05-31');
});

test('Statements are listed by year, latest first, and a failed download doesn’t affect the others', async () => {
  const conditions = await open();
  await press('Statements');
  const names = () =>
    [...document.querySelectorAll('.retirement-statements li')].map(
      ({ textContent }) => textContent,
    );
  await expect.poll(names).toEqual(['Statement 2026, quarter 1']);
  await page.getByLabelText('Year').selectOptions('2025');
  expect(names()).toEqual(['Statement 2025, quarter 1', 'Statement 2025, quarter 2']);
  conditions.add({ address: 'files/2025-1', status: 500 });
  const otherAnswers = vi.mocked(fetch).getMockImplementation()!;
  const pdf = () => new Response('%PDF', { headers: { 'content-type': 'application/pdf' } });
  vi.mocked(fetch).mockImplementation(async (address, init) =>
    `${address}`.endsWith('files/2025-2') ? pdf() : otherAnswers(address, init),
  );
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
  await press('Statement 2025, quarter 1');
  await expect.element(page.getByText('The file couldn’t be downloaded.')).toBeVisible();
  await press('Statement 2025, quarter 2');
  await expect
    .poll(() => (save.mock.contexts[0] as HTMLAnchorElement | undefined)?.download)
    .toBe('Statement 2025, quarter 2.pdf');
});
