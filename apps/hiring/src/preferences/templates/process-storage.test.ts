import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { PipelineStage } from '../../records';
import { formOf as questionsOf } from '../questionnaires/questionnaire-form';
import type { Question } from '../records';
import { formOf, newStage, repeatedStageIds } from './process-form';
import { templateStorage } from './process-storage';

const stages = [
  newStage('New'),
  newStage('Hired', { isFinal: true, isHired: true }),
  newStage('Not selected', { isFinal: true }),
];
const nights = { name: 'Nights ', stages };

test('Retrying a hiring process after a lost response saves it once and accepts its name', async () => {
  const { fetch, world } = signInToSandbox('admin');
  const answer = fetch.getMockImplementation()!;
  let isDown = false;
  fetch.mockImplementation(async (address, init) => {
    const response = isDown || (await answer(address, init));
    isDown ||= init?.method === 'POST';
    if (isDown || response === true) throw new TypeError('Failed to fetch');
    return response;
  });
  const kept = templateStorage('A10071', undefined);
  await expect(kept.save(nights)).rejects.toThrow();
  const called = { ...nights, stages: stages.with(0, { ...stages[0]!, name: 'Called' }) };
  fetch.mockImplementation((address, init) =>
    init?.method === 'PUT'
      ? Promise.reject(new TypeError('Failed to fetch'))
      : answer(address, init),
  );
  await expect(kept.save(called)).rejects.toThrow();
  fetch.mockImplementation(answer);
  await kept.save(called);
  const { templates } = world.book('postings', 'A10071');
  expect(templates.filter(({ name }) => name === 'Nights')).toMatchObject([
    { stages: [{ name: 'Called' }, {}, {}] },
  ]);

  const taken = { messageGroup: { messages: [{ entityIdList: [{ entityKey: 'name' }] }] } };
  await expect(
    templateStorage('A10071', undefined).save({ ...nights, name: ' nights' }),
  ).rejects.toMatchObject(taken);
});

test('Stages with the same name are marked, except for the first one', () => {
  const named = ['Call', 'Visit', ' cáll', '', ''].map((name) => newStage(name));
  expect([...repeatedStageIds(named)]).toEqual([named[2]!.id]);
});

test('Stages and questions without IDs get distinct IDs that stay the same when they are read again', () => {
  const read = () => [
    formOf({ stages: [{ name: 'New' }, { name: 'Hired', isFinal: true }] as PipelineStage[] })
      .stages,
    questionsOf({ questions: [{ text: 'Why?' }, { text: 'When?' }] as Question[] }).questions,
  ];
  expect(read()).toEqual(read());
  for (const entries of read()) expect(new Set(entries.map(({ id }) => id)).size).toBe(2);
});
