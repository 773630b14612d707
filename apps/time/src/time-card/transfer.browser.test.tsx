import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('A transfer that is added later asks the company’s questions, and so does the transfer back', async () => {
  // A Friday after work.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-13T15:00:00-04:00') });
  const { alter, bodiesSentTo } = await openApplication(manifest, 'TAHTML_EMP', 'employee');
  alter('GET_PUNCH_PROMPTS', (answer) => {
    answer.value = JSON.stringify([
      {
        QuestionText: 'Who has asked you to?',
        AnswerFieldType: 0,
        IsRequired: true,
        HasDefinedValues: false,
        PromptOnTransferEnabled: true,
      },
    ]);
  });
  await button(/Not approved/)
    .last()
    .click();
  await button('Add transfer').click();
  await page.getByRole('textbox', { name: 'Time' }).fill('10:00');
  await button('Change').last().click();
  await button(/^Department/).click();
  await page.getByRole('treeitem', { name: 'Shop' }).first().click();
  await button('Save').click();
  await expect.element(page.getByRole('dialog').getByText('Shop')).toBeVisible();
  await button('Save').click();
  expect(bodiesSentTo('ADD_PUNCH')).toEqual([]);
  await page.getByLabelText('Who has asked you to?').fill('Nora');
  await button('Transfer').click();
  await expect.element(page.getByText('Your transfer is saved.')).toBeVisible();
  expect(bodiesSentTo('ADD_PUNCH')).toMatchObject([
    { PunchPromptAnswers: [{ QuestionText: 'Who has asked you to?', AnswerData: 'Nora' }] },
  ]);

  await button('Add transfer').click();
  await page.getByRole('textbox', { name: 'Time' }).fill('11:00');
  await button('Save').click();
  await page.getByLabelText('Who has asked you to?').fill('Tove');
  await button('Transfer').click();
  await expect.poll(() => bodiesSentTo('ADD_PUNCH').length).toBe(2);
});

test('A transfer saved despite a lost response is shown on its day after the drawer is closed', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-13T15:00:00-04:00') });
  const { conditions, loseNextAnswer } = await openApplication(manifest, 'TAHTML_EMP', 'employee');
  await button(/Not approved/)
    .last()
    .click();
  await button('Add transfer').click();
  await page.getByRole('textbox', { name: 'Time' }).fill('10:00');
  await button('Change').last().click();
  await button(/^Department/).click();
  await page.getByRole('treeitem', { name: 'Shop' }).first().click();
  await button('Save').click();
  loseNextAnswer('ADD_PUNCH', 503);
  conditions.add({ address: 'GET_TIMECARDS', status: 503 });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong').last()).toBeVisible();
  conditions.clear();
  await button('Cancel').last().click();
  await button('Leave without saving').click();
  await expect.element(page.getByRole('dialog').getByText('Shop')).toBeVisible();
});

test('A note with invalid characters shows an error at its field', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-13T15:00:00-04:00') });
  await openApplication(manifest, 'TAHTML_EMP', 'employee');
  await button(/Not approved/)
    .last()
    .click();
  await button('Add transfer').click();
  await page.getByRole('textbox', { name: 'Time' }).fill('10:00');
  await button('Change').last().click();
  await button(/^Department/).click();
  await page.getByRole('treeitem', { name: 'Shop' }).first().click();
  await button('Save').click();
  await page.getByRole('textbox', { name: /^Note/ }).fill('Helped <out>');
  await button('Save').click();
  await expect.element(page.getByText('Notes can’t contain < or >.')).toBeVisible();
});
