import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Conversation } from '../conversation/conversation';
import { helpCenter } from '../data/help-center';
import { manifest } from '../manifest';

const markup = `<h3>Before</h3><p onclick="hack()">Read <a href="https://other.example/a">this</a>, <a href="javascript:hack()">that</a> or
  <a href="#?app=TASKS">your tasks</a>.</p><img src="x" onerror="hack()"><form action="https://evil.example"><input></form>`;

test('Help articles are stripped of unsafe markup, and their external links open in a new window', async () => {
  const { alter } = await openApplication(manifest, 'HLP_CTR_ADM');
  alter('/articles/', (article) => {
    article.body = markup;
  });
  const opened = { opener: window } as unknown as Window;
  const open = vi.spyOn(window, 'open').mockReturnValue(opened);
  await button('Your pay').click();
  await button(/^Read your check stub/).click();
  await page.getByRole('link', { name: 'this' }).click();
  expect(open.mock.calls).toEqual([['https://other.example/a', '_blank']]);
  expect(opened.opener).toBe(null);

  const article = page.getByText('your tasks').element().closest('div')!;
  const elements = [...article.querySelectorAll('*')].map(
    ({ localName, attributes }) => `${localName} ${[...attributes].map(({ value }) => value)}`,
  );
  expect(elements).toEqual(['h2 ', 'p ', 'a https://other.example/a', 'a ', 'a #?app=TASKS']);
});

test('A guide shows one article at a time, and Back restores the search and its filters', async () => {
  await openApplication(manifest, 'HLP_CTR_ADM');
  await page.getByRole('searchbox').fill('begin a payroll');
  await button('Search').click();
  await page.getByText('Filters').click();
  await page.getByRole('radio', { name: 'Administrators' }).click();
  await button(/^Start a payroll/).click();
  await page.getByRole('combobox', { name: 'In this guide' }).selectOptions('Submit the payroll');
  await expect
    .element(page.getByRole('heading', { name: 'Submit the payroll', level: 2 }))
    .toBeVisible();
  await page.getByText('Back').click();
  await expect.element(page.getByRole('searchbox')).toHaveValue('begin a payroll');
  await expect.element(page.getByText('Filters: 1')).toBeVisible();
});

test('Help topics list their articles even if the service sends only the topic names', async () => {
  signInToSandbox('admin');
  const categories = await helpCenter.categories();
  const withoutArticles = categories.map(({ id, name, icon }) => ({ id, name, icon }));
  vi.spyOn(helpCenter, 'categories').mockResolvedValue(withoutArticles);
  await openApplication(manifest, 'HLP_CTR_ADM');
  await button('Your pay').click();
  await expect.element(button(/^Read your check stub/)).toBeVisible();
});

test('The assistant disappears once the portal learns that the firm doesn’t have one', async () => {
  const { conditions } = await openApplication(manifest, 'HLP_CTR_ADM');
  const question = page.getByRole('textbox', { name: 'Input question for chatbot' });
  await expect.element(question).toBeVisible();
  conditions.add({ withoutSandboxOnly: true });
  await inject(Conversation).open();
  await expect.element(question).not.toBeInTheDocument();
});

test('A help search with only spaces can’t be submitted', async () => {
  await openApplication(manifest, 'HLP_CTR_ADM');
  await page.getByRole('searchbox').fill('  ');
  await expect.element(button('Search')).toHaveAttribute('aria-disabled', 'true');
});
