import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { Goal, GoalSaveRequest } from '../src/data/goals';

const sandbox = sandboxPerTest('admin');
const { ask, jsonOf } = sandbox;
const base = '/goals-rem/goals/company/A10071/goals';

const goal: GoalSaveRequest = {
  title: 'Bake brioche',
  description: '',
  startDate: '2031-03-01',
  endDate: '',
  subjectWEId: 'W1000',
  tags: 'Training|Goals',
  attachmentFileName: '',
};
function form(input: object) {
  const data = new FormData();
  data.append(
    'goal',
    new Blob([JSON.stringify({ ...goal, ...input })], { type: 'application/json' }),
  );
  return data;
}
async function createGoal(username: string, input: object = {}): Promise<Goal> {
  const answer = await ask(username, `POST ${base}`, form(input));
  expect(answer.status).toBe(200);
  return (await answer.json()).content;
}

test('Employees can complete, reopen and comment on their goals, but edit only those they created', async () => {
  const { id } = await createGoal('supervisor');
  const own = await createGoal('employee');
  const statusOf = async (username: string, address: string, sent?: object) =>
    (await ask(username, address, sent)).status;

  expect((await jsonOf('employee', `PUT ${base}/${id}/complete`)).content).toMatchObject({
    isComplete: true,
    canModify: false,
  });
  expect((await jsonOf('employee', `PUT ${base}/${id}/reopen`)).content).toMatchObject({
    isComplete: false,
    completedDate: null,
  });
  expect(await statusOf('employee', `POST ${base}/${id}/comments`, { text: 'Begun.' })).toBe(200);
  expect(await statusOf('employee', `DELETE ${base}/${id}`)).toBe(403);
  expect(await statusOf('employee', `PUT ${base}/${own.id}`, form({ title: 'Bake babka' }))).toBe(
    200,
  );

  expect(await statusOf('colleague', `GET ${base}/${id}`)).toBe(403);
  expect(await statusOf('colleague', `GET ${base}?weid=W1000`)).toBe(403);
  expect(await statusOf('colleague', `POST ${base}`, form({}))).toBe(403);
});

test('A goal that has only a title can be completed and edited like any other', async () => {
  const all = async (): Promise<Goal[]> =>
    (await jsonOf('admin', `GET ${base}?weid=W1000`)).content;
  const bare = (await all()).find((one) => one.createdBy === undefined)!;
  await ask('admin', `PUT ${base}/${bare.id}/complete`);
  expect((await all()).find(({ id }) => id === bare.id)).toMatchObject({
    title: bare.title,
    isComplete: true,
  });
  await ask('admin', `PUT ${base}/${bare.id}`, form({ title: 'Plan shifts' }));
  expect((await all()).find(({ id }) => id === bare.id)).toMatchObject({
    title: 'Plan shifts',
    description: '',
  });
});

test.each([
  ['without a title', { title: ' ' }],
  ['that ends before it starts', { endDate: '2031-02-28' }],
  ['with a description that is too long', { description: 'x'.repeat(5001) }],
])('Refuses a goal %s', async (_, wrong) => {
  expect((await ask('admin', `POST ${base}`, form(wrong))).status).toBe(422);
});
