import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { WorkerTask } from '../src/records/records';
import type { TaxCreditScreening } from '../src/tax-credit/tax-credit';

const { jsonOf, statusOf } = sandboxPerTest('admin');
const tasksAddress = (caid: string) => `/workertasks-rem/companies/${caid}/worker-tasks`;

/**
 * The tasks of the companies' settings, by the forms that replace them for people who start later.
 */
const taskByForm: Record<string, string> = {
  GENERATE_FT_ESIGN: 'FEDERAL_TAXES',
  GENERATE_DD_ESIGN: 'DIRECT_DEPOSIT',
};

test.each([
  { administrator: 'admin', username: 'starter', caid: 'A10071', weid: 'W1031', hasI9: true },
  { administrator: 'group', username: 'hygienist', caid: 'A10150', weid: 'W1032', hasI9: false },
])(
  'New employee $username gets only the onboarding tasks of the company’s products',
  async ({ administrator, username, caid, weid, hasI9 }) => {
    const settings = await jsonOf(
      administrator,
      `GET /workertasks-rem/companies/${caid}/worker-task-settings`,
    );
    const { content } = await jsonOf(username, `GET ${tasksAddress(caid)}?weid=${weid}`);
    const types = (content as WorkerTask[]).map(({ taskType }) => taskType);
    const settingTypes = Object.keys(settings.content.settings);
    expect(types.map((type) => taskByForm[type] ?? type).sort()).toEqual(settingTypes.sort());
    expect(types.includes('FORM_I9')).toBe(hasI9);
  },
);

/** Returns the address of a person's task for the tax credit. */
async function taxCreditTaskOf(username: string, caid: string, weid: string): Promise<string> {
  const { content } = await jsonOf(username, `GET ${tasksAddress(caid)}?weid=${weid}`);
  const task = (content as WorkerTask[]).find(
    ({ taskType }) => taskType === 'WORK_OPPORTUNITY_TAX_CREDIT',
  );
  return `${tasksAddress(caid)}/${task!.id}`;
}
async function screeningOf(username: string, task: string): Promise<TaxCreditScreening> {
  const { content } = await jsonOf(username, `GET ${task}/tax-credit-screening`);
  return content;
}

test('The tax credit screening is completed on its own page, which only the employee can open', async () => {
  const task = await taxCreditTaskOf('starter', 'A10071', 'W1031');
  expect(await statusOf('starter', `PATCH ${task}/complete`)).toBe(409);
  expect(await statusOf('colleague', `GET ${task}/tax-credit-screening`)).toBe(403);

  const { screeningUrl } = await screeningOf('starter', task);
  expect(await statusOf('starter', `GET ${screeningUrl}x`)).toBe(403);
  expect(await statusOf('starter', `GET ${screeningUrl}`)).toBe(200);
  expect(await statusOf('starter', `POST ${screeningUrl}`)).toBe(200);
  expect(await screeningOf('starter', task)).toEqual({ isCompleted: true });
});

test.each([
  {
    cause: 'the vendor hasn’t set it up',
    username: 'hygienist',
    caid: 'A10150',
    weid: 'W1032',
    ineligibleText: /^No EFX Config found /,
  },
  {
    cause: 'the first day has passed',
    username: 'admin',
    caid: 'A10071',
    weid: 'W1022',
    ineligibleText: /^Hire Date \d/,
  },
])(
  'The tax credit screening isn’t available if $cause',
  async ({ username, caid, weid, ineligibleText }) => {
    const task = await taxCreditTaskOf(username, caid, weid);
    const { ineligibleReason } = await screeningOf(username, task);
    expect(ineligibleReason).toMatch(ineligibleText);
  },
);
