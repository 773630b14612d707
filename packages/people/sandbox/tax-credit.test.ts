import { createSandbox } from '@vandrel/sandbox';
import { askAs } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { WorkerTask } from '../src/records/records';

const base = '/workertasks-rem/companies';

test('New employees get only the onboarding tasks that come with their company’s products', async () => {
  const sandbox = createSandbox('admin');
  const read = async (username: string, path: string) =>
    (await askAs(sandbox, username, `GET ${base}/${path}`)).json();
  const given = async (username: string, caid: string, weid: string) =>
    ((await read(username, `${caid}/worker-tasks?weid=${weid}`)).content as WorkerTask[]).map(
      ({ taskType }) => taskType,
    );
  const asForm: Record<string, string> = {
    GENERATE_FT_ESIGN: 'FEDERAL_TAXES',
    GENERATE_DD_ESIGN: 'DIRECT_DEPOSIT',
  };
  for (const [administrator, username, caid, weid] of [
    ['admin', 'starter', 'A10071', 'W1031'],
    ['group', 'hygienist', 'A10150', 'W1032'],
  ] as const) {
    const { settings } = (await read(administrator, `${caid}/worker-task-settings`)).content;
    expect((await given(username, caid, weid)).map((type) => asForm[type] ?? type).sort()).toEqual(
      Object.keys(settings).sort(),
    );
  }
  expect(await given('starter', 'A10071', 'W1031')).toContain('FORM_I9');
  expect(await given('hygienist', 'A10150', 'W1032')).not.toContain('FORM_I9');
});

test('The tax credit screening is completed on its own page, or shows why it isn’t available', async () => {
  const sandbox = createSandbox('admin');
  const taskOf = async (username: string, caid: string, weid: string) => {
    const { content } = await (
      await askAs(sandbox, username, `GET ${base}/${caid}/worker-tasks?weid=${weid}`)
    ).json();
    return `${caid}/worker-tasks/${content.find(({ taskType }: WorkerTask) => taskType === 'WORK_OPPORTUNITY_TAX_CREDIT').id}`;
  };
  const screening = async (username: string, task: string) =>
    (await (await askAs(sandbox, username, `GET ${base}/${task}/tax-credit-screening`)).json())
      .content;
  const task = await taskOf('starter', 'A10071', 'W1031');
  expect((await askAs(sandbox, 'starter', `PATCH ${base}/${task}/complete`)).status).toBe(409);
  expect(
    (await askAs(sandbox, 'colleague', `GET ${base}/${task}/tax-credit-screening`)).status,
  ).toBe(403);
  const { screeningUrl } = await screening('starter', task);
  expect((await askAs(sandbox, 'starter', `GET ${screeningUrl}x`)).status).toBe(403);
  expect((await askAs(sandbox, 'starter', `GET ${screeningUrl}`)).status).toBe(200);
  await askAs(sandbox, 'starter', `POST ${screeningUrl}`);
  expect(await screening('starter', task)).toEqual({ isCompleted: true });

  expect(
    (await screening('hygienist', await taskOf('hygienist', 'A10150', 'W1032'))).ineligibleReason,
  ).toMatch(/^No EFX Config found /);
  const late = await taskOf('admin', 'A10071', 'W1022');
  expect((await screening('admin', late)).ineligibleReason).toMatch(/^Hire Date \d/);
});
