import { expect, test } from 'vitest';
import { draftOf, formOf } from './questionnaire-form';

test('A question of an unknown type keeps its choices until its type is changed', () => {
  const choices = ['Early', 'Late'];
  const form = formOf({
    questions: [{ id: '1', text: 'When?', type: 'ONE_OR_MORE', choices } as never],
  });
  expect(draftOf(form).questions).toMatchObject([{ type: 'ONE_OR_MORE', choices }]);
  const [question] = form.questions;
  const changedForm = { ...form, questions: [{ ...question!, type: 'TEXT' }] };
  expect(draftOf(changedForm).questions[0]).not.toHaveProperty('choices');
});
