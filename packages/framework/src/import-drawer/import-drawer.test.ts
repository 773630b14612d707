import { expect, test } from 'vitest';
import { provide } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { INotificationService } from '../notifications/notifications';
import type { RowFault } from '../row-import/row-import';
import { type FileRow, ImportDrawer } from './import-drawer';

test('A user who leaves while 250 rows are saved gets all of them saved, and learns which were refused', async () => {
  const shownTexts: string[] = [];
  provide(LocaleService, { text: (key: string) => key });
  provide(INotificationService, {
    displaySingleMessage: async ({ message }: any) => ({
      value: void shownTexts.push(message.text, ...message.messageArgs),
    }),
  } as never);
  const rowCounts: number[] = [];
  const imported = new ImportDrawer<FileRow>({
    read: async () => Array.from({ length: 250 }, (_, line) => ({ line })),
    check: () => [],
    async save(rows) {
      rowCounts.push(rows.length);
      return new Map(
        rows.flatMap((row): [FileRow, RowFault[]][] =>
          row.line === 249 ? [[row, [{ text: 'No tax ID' }]]] : [],
        ),
      );
    },
    toast: 'people.import.done',
  });
  const leave = imported.connect({ id: 'import' } as never);
  await imported.rows.read(new File([], 'people.csv'));
  const saving = imported.saving.run();
  for (const end of leave) end();
  await saving;
  expect(rowCounts).toEqual([100, 100, 50]);
  expect(shownTexts).toEqual(['qel.core.import.refused', 'people.csv', '1']);
});
