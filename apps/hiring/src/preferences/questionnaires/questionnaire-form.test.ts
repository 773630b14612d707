import { expect, test } from 'vitest';
import { draftOf, formOf } from './questionnaire-form';

test('a question of a kind that only the service knows keeps its answers; one that is turned into another kind does not', () => {
  const choices = ['Early', 'Late'];
  const form = formOf({ questions: [{ id: '1', text: 'When?', type: 'ONE_OR_MORE', choices } as never] });
  expect(draftOf(form).questions).toMatchObject([{ type: 'ONE_OR_MORE', choices }]);
  const turned = { ...form, questions: form.questions.map((one) => ({ ...one, type: 'TEXT' as const })) };
  expect(draftOf(turned).questions[0]).not.toHaveProperty('choices');
});
