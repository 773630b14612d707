import { expect, test, vi } from 'vitest';
import { afterPaint } from '../after-paint/after-paint';
import { provide } from '../injector/injector';
import { codeText, LocaleService } from './locale';

test('An unknown text key throws an error, and any other text is shown unchanged', async () => {
  const locale = new LocaleService();
  await locale.ready([async () => ({ 'tasks.field.title': 'Title', 'tasks.done': 'Done' })]);
  expect(() => locale.text('tasks.field.titel')).toThrow('There is no text "tasks.field.titel".');
  const ready = ['Marisol', 'Due 1.5.', 'other.field.title', 'tasks.field.title is missing'];
  expect(ready.map((text) => locale.text(text))).toEqual(ready);
});

test('A code without a translation is shown as a dash', async () => {
  const locale = new LocaleService();
  provide(LocaleService, locale);
  await locale.ready([async () => ({ 'tasks.status.OPEN': 'Open' })]);
  expect(
    ['OPEN', 'SNOOZED', undefined, null].map((code) => codeText('tasks.status.', code)),
  ).toEqual(['Open', '–', '–', '–']);
});

test('Views update only once when several translation files load together', async () => {
  const locale = new LocaleService();
  const draw = vi.fn();
  const end = locale.subscribe(draw);
  await locale.ready(['Title', 'Done', 'Open'].map((text) => async () => ({ [text]: text })));
  await afterPaint();
  end();
  expect(draw).toHaveBeenCalledOnce();
});
