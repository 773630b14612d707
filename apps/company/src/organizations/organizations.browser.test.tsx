import type { TimelineEntry } from '@vandrel/company/structure';
import { addDays, today } from '@vandrel/core/day';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { pick, uniq } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { expectAccessible } from '../accessible-for-tests';
import { manifest } from '../manifest';

const unit = (name: string | RegExp) => page.getByRole('treeitem', { name });
const choose = async (name: string, action: string) => {
  await button(`Actions for ${name}`).click();
  await menuitem(action).click();
};
const open = (username: string, context: object = { tab: 'orgs' }) =>
  openApplication(manifest, 'COMPANY_HTML', username, { caid: 'A10120', context });

test('A unit moves below the first search result unless the user chooses another one', async () => {
  const { bodiesSentTo } = await open('group');
  const moves = () =>
    bodiesSentTo('/orgunits').flatMap(({ action, parentId }) =>
      action === 'MOVE' ? [parentId] : [],
    );
  await choose('002 - Branch 002', 'Move');
  await page.getByRole('searchbox').last().fill('branch 00');
  await button('Search').last().click();
  await expect.element(page.getByRole('radio', { name: /^001/ })).toBeChecked();
  await expect.element(page.getByRole('radio', { name: /^002/ })).not.toBeInTheDocument();
  await expectAccessible();
  await button('Move').click();
  await expect
    .element(page.getByText('A structure can have up to 12 levels. Choose a unit further up.'))
    .toBeVisible();
  await page.getByRole('radio', { name: /^003/ }).click();
  await button('Move').click();
  await expect.poll(() => uniq(moves())).toHaveLength(2);
  await page.getByRole('radio', { name: /at the top/ }).click();
  await button('Move').click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(moves().at(-1)).toBe(null);
});

test('Users who can’t change the shared structure can only view it, and see why', async () => {
  await open('markets');
  await expect.element(page.getByText('View only')).toBeVisible();
  await expect.element(unit(/Branch 002/)).toBeVisible();
  await expectAccessible();
  expect(button('Add unit').elements()).toHaveLength(0);
  await button('Actions for 001 - Branch 001').click();
  await expect.element(page.getByRole('menuitem').nth(1)).toHaveTextContent('View timeline');
  expect(page.getByRole('menuitem').elements()).toHaveLength(2);
});

test.each([
  {
    what: 'with all data',
    members: ['id', 'type', 'effectiveDate', 'unitNumber', 'unitName', 'isRemovable'],
    description: 'Renamed to 001 - Harbor',
  },
  { what: 'with nothing but the day', members: ['id', 'effectiveDate'], description: 'Changed' },
] as const)(
  'A planned change can be removed from the timeline, which the service returns $what',
  async ({ members, description }) => {
    const { loseNextAnswer, alter } = await open('group');
    alter('/orgunits/', ({ content }) => {
      const timeline: TimelineEntry[] | undefined = content.effectivityTimeline;
      if (timeline) content.effectivityTimeline = timeline.map((entry) => pick(entry, members));
    });
    await unit(/Branch 001/).click();
    await expect
      .element(page.getByRole('heading', { level: 1 }))
      .toHaveTextContent('001 - Branch 001');
    await button('Options').click();
    await menuitem('Edit').click();
    await page.getByLabelText(/^Name/).fill('Harbor');
    await page.getByLabelText(/^Effective date/).fill(addDays(today(), 9));
    await button('Save').click();
    await button('Go to timeline').click();
    await expect.element(page.getByText(description, { exact: true }).first()).toBeVisible();
    await expectAccessible();
    await button(/^Remove/).click();
    loseNextAnswer('/orgunits');
    await button('Remove').last().click();
    await expect.element(button(/^Remove/)).not.toBeInTheDocument();
  },
);

test('A later change of a unit’s number keeps the name that the unit gets before', async () => {
  const { bodiesSentTo } = await open('group');
  const edit = async (field: RegExp, text: string, day: string) => {
    await choose('001 - Branch 001', 'Edit');
    await page.getByLabelText(field).fill(text);
    await page.getByLabelText(/^Effective date/).fill(day);
    await button('Save').click();
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  };
  await edit(/^Name/, 'Harbor', addDays(today(), 9));
  await edit(/^Number/, '900', addDays(today(), 20));
  const changes = bodiesSentTo('/orgunits').filter(({ action }) => action === 'EDIT');
  expect(changes.at(-1)).toMatchObject({ unitNumber: '900', unitName: 'Harbor' });
});

test('Another screen can open the structure of a given day, and a phone shows it level by level', async () => {
  await page.viewport(390, 844);
  await open('group', { tab: 'orgs', effectiveDate: addDays(today(), 30) });
  await unit(/Branch 002/).click();
  await expect.element(unit(/Branch 003/)).not.toBeInTheDocument();
  await expectAccessible();
  await page.getByRole('link', { name: 'Organizations' }).click();
  await expect.element(unit(/Branch 003/)).toBeVisible();
  await button('Back to today').click();
  await expect.poll(() => page.getByRole('searchbox').elements()).toHaveLength(1);
});

test('The search finds an ended unit and shows it at its place in the structure', async () => {
  await open('group', { tab: 'orgs', searchText: 'branch 064' });
  await choose('064 - Branch 064', 'Show in the structure');
  await expect.element(unit('064 - Branch 064 Ended')).toBeVisible();
  await expectAccessible();
});
