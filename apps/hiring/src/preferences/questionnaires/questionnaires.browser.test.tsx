import { openDrawer } from '@vandrel/framework/drawers';
import { button, openApplication, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../../manifest';

const field = (name: RegExp) => page.getByRole('textbox', { name });

async function open() {
  const visitor = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  openDrawer('vandrel.app.candidatemanagement.drawers.questionnaires', { caid: 'A10071' });
  await expect.element(page.getByText('Early shifts and weekends')).toBeVisible();
  const { questionnaires } = visitor.world.book('postings', 'A10071');
  return { ...visitor, questionnaires };
}

test('A new questionnaire is saved once, with its questions in order, even if the response is lost', async () => {
  const { conditions, questionnaires } = await open();
  const countBefore = questionnaires.length;
  await button('Add questionnaire').click();
  await field(/^Title/).fill('Nights');
  await field(/^Question 1/).fill('Since when do you bake?');
  await button('Add question').click();
  await expect.element(field(/^Question 2/)).toHaveFocus();
  await userEvent.keyboard('Which shift?');
  await page.getByLabelText('Answer', { exact: true }).last().selectOptions('One of several');
  await field(/^Answers to choose from/).fill('Early\n Early ');
  await button('Move Question 2 up').click();
  await button('Save').click();
  // A question with a single answer is refused.
  await expect
    .element(page.getByText('Write at least two different answers, one on each line.'))
    .toBeVisible();
  await field(/^Answers to choose from/).fill('Early\nLate\n');
  // The questionnaire is stored, but all responses are lost.
  conditions.add({ address: '/questionnaire', status: 500, isDone: true });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  conditions.clear();
  await button('Save').click();
  await expect.element(button('Options for Nights')).toBeVisible();
  expect(questionnaires.slice(countBefore)).toMatchObject([
    {
      title: 'Nights',
      questions: [
        { text: 'Which shift?', choices: ['Early', 'Late'] },
        { text: 'Since when do you bake?', type: 'TEXT' },
      ],
    },
  ]);
});

test('Leaving unsaved changes and deleting a questionnaire each need one confirmation', async () => {
  const { questionnaires } = await open();
  await page.getByText('Early shifts and weekends').click();
  await field(/^Title/).fill('Weekends');
  await button('Cancel').click();
  await expect.element(page.getByText('Your unsaved changes to this questionnaire')).toBeVisible();
  await button('Leave without saving').click();
  await button('Options for Early shifts and weekends').click();
  await page.getByText('Delete', { exact: true }).click();
  await button('Delete').click();
  await expect.element(page.getByText('“Early shifts and weekends” is deleted.')).toBeVisible();
  expect(questionnaires.map(({ id }) => id)).not.toContain('Q1');
});

test('The questionnaire list also works on another page and opens a questionnaire', async () => {
  await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const element = await openHostedComponent('HireQuestionnairesListView');
  await element.load();
  await page.getByText('Driving license & record').click();
  await expect.element(field(/^Title/)).toHaveValue('Driving license & record');
});
