import { expect, test } from 'vitest';
import { LocaleService } from './locale';

test('developers hear of a mistyped key; people read what is no key as it is', async () => {
  const locale = new LocaleService();
  await locale.ready([async () => ({ 'tasks.field.title': 'Title', 'tasks.done': 'Done' })]);
  expect(() => locale.text('tasks.field.titel')).toThrow('There is no text "tasks.field.titel".');
  const ready = ['Marisol', 'Due 1.5.', 'other.field.title', 'tasks.field.title is missing'];
  expect(ready.map((text) => locale.text(text))).toEqual(ready);
});
