import { expect, test } from 'vitest';
import { addServiceCondition, button, pressInTurn, signedInPage, waitForText } from './walk';

/**
 * Each path ends with a question whether to delete something. If you add such a question to the
 * portal, add its path here.
 */
const deletions: [username: string, application: string, path: string, caid?: string][] = [
  ['admin', 'HIRING', 'Options for Driver > Delete'],
  ['group', 'COMPANY_HTML', 'Addresses > Harbor Market > Delete', 'A10150'],
  ['admin', 'COMPANY_DOCS', 'Actions for Food safety card > Delete'],
  ['admin', 'ReportingApp', 'Sets > Month end > Actions for Month end > Delete set'],
  ['admin', 'InAppCommMessagesAdmApp', 'Delete all'],
  ['admin', 'HRO_ADM', 'View all reviews > Options for Plans for spring > Delete'],
  [
    'admin',
    'TALENT_DASHBOARD_ADM&appContext={"weid":"W1000"}',
    'All to-dos > Options for Renew your food safety training > Delete',
  ],
  ['admin', 'TAA_ADMIN', 'Schedules > Day > 4:00 AM – 12:30 PM Bakery > Options > Delete shift'],
  ['group', 'ApprovalsApp', 'Approval rules > Any administrator… > Delete', 'A10120'],
];

test.each(deletions)(
  'If the service doesn’t delete something, the page doesn’t say that it is deleted (%s, %s: %s)',
  async (username, application, path, caid = 'A10071') => {
    const page = await signedInPage(username);
    await page.getByRole('navigation').getByRole('link').first().waitFor();
    await page.goto(`/#?app=${application}&clients=${caid}`);
    await pressInTurn(page, path);
    // Messages are deleted with `PATCH`, and the time service has its own operations for it.
    for (const condition of [{ method: 'DELETE' }, { method: 'PATCH' }, { address: '.DELETE_' }])
      await addServiceCondition(page, { ...condition, status: 404 });
    await button(page, /^Delete( all)?$/)
      .last()
      .click();
    await waitForText(
      page,
      /can’t be done here|isn’t available|wasn’t (deleted|saved)|haven’t been deleted/,
    );
    expect(await page.getByText(/\b(is|are) deleted\b/).count()).toBe(0);
  },
);
