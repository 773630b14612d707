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
const newProcess = { name: 'Nights ', stages };

test('Retrying a hiring process after a lost response saves it once and accepts its name', async () => {
  const { fetch, world } = signInToSandbox('admin');
  const answer = fetch.getMockImplementation()!;
  const storage = templateStorage('A10071', undefined);

  // The service saves the new process, but the connection breaks before its response.
  let isOffline = false;
  fetch.mockImplementation(async (address, init) => {
    if (isOffline) throw new TypeError('Failed to fetch');
    const response = await answer(address, init);
    isOffline = init?.method === 'POST';
    if (isOffline) throw new TypeError('Failed to fetch');
    return response;
  });
  await expect(storage.save(newProcess)).rejects.toThrow();

  // The next try finds the process, but can't change it.
  const changedProcess = {
    ...newProcess,
    stages: stages.with(0, { ...stages[0]!, name: 'Called' }),
  };
  fetch.mockImplementation(async (address, init) => {
    if (init?.method === 'PUT') throw new TypeError('Failed to fetch');
    return answer(address, init);
  });
  await expect(storage.save(changedProcess)).rejects.toThrow();

  fetch.mockImplementation(answer);
  await storage.save(changedProcess);
  const { templates } = world.book('postings', 'A10071');
  expect(templates.filter(({ name }) => name === 'Nights')).toMatchObject([
    { stages: [{ name: 'Called' }, {}, {}] },
  ]);
});

test('A second hiring process with the same name is refused, with a message at the name field', async () => {
  signInToSandbox('admin');
  await templateStorage('A10071', undefined).save(newProcess);
  const secondSave = templateStorage('A10071', undefined).save({ ...newProcess, name: ' nights' });
  const messageAtName = { messages: [{ entityIdList: [{ entityKey: 'name' }] }] };
  await expect(secondSave).rejects.toMatchObject({ messageGroup: messageAtName });
});

test('Stages with the same name are marked, except for the first one', () => {
  const first = newStage('Call');
  const repeated = newStage(' cáll');
  const ids = repeatedStageIds([first, newStage('Visit'), repeated, newStage(''), newStage('')]);
  expect([...ids]).toEqual([repeated.id]);
});

test('Stages and questions without IDs get distinct IDs that stay the same when they are read again', () => {
  const stages = [{ name: 'New' }, { name: 'Hired', isFinal: true }] as PipelineStage[];
  const readStageIds = () => formOf({ stages }).stages.map(({ id }) => id);
  expect(new Set(readStageIds()).size).toBe(2);
  expect(readStageIds()).toEqual(readStageIds());

  const questions = [{ text: 'Why?' }, { text: 'When?' }] as Question[];
  const readQuestionIds = () => questionsOf({ questions }).questions.map(({ id }) => id);
  expect(new Set(readQuestionIds()).size).toBe(2);
  expect(readQuestionIds()).toEqual(readQuestionIds());
});
