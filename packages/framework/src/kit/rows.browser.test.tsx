import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useController } from '../controller/controller';
import { button, draw } from '../fixtures/fixtures';
import { loadOnce } from '../load/load';
import { QelLoad } from './load';
import { QelRow, QelRows } from './rows';

test('one odd row of a card is left out and counted, until another try brings it', async () => {
  const load = vi.fn(async () => [{ name: 'Ana' }, { name: 'Ben' }] as { name?: string }[]);
  load.mockResolvedValueOnce([{ name: 'Ana' }, {}]);
  const Person = ({ name }: { name?: string }) => <QelRow>{name!.toUpperCase()}</QelRow>;
  function People() {
    const { load: people } = useController(() => loadOnce(load));
    return (
      <QelLoad load={people}>
        {(all) => (
          <QelRows>
            {all.map(({ name }, at) => (
              <Person key={at} name={name} />
            ))}
          </QelRows>
        )}
      </QelLoad>
    );
  }
  draw(<People />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('1 entry can’t be shown.');
  await expect.element(page.getByText('ANA')).toBeVisible();
  await button('Try again').click();
  await expect.element(page.getByText('BEN')).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});
