import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useController } from '../controller/controller';
import { button, draw } from '../fixtures/fixtures';
import { loadOnce } from '../load/load';
import { QelLoad } from './load';
import { QelCardList, QelRow } from './rows';

test('A row that can’t be drawn is left out and counted, until a retry succeeds', async () => {
  const load = vi.fn(async () => [{ name: 'Ana' }, { name: 'Ben' }] as { name?: string }[]);
  load.mockResolvedValueOnce([{ name: 'Ana' }, {}]);
  const Person = ({ name }: { name?: string }) => <QelRow>{name!.toUpperCase()}</QelRow>;
  function People() {
    const { load: people } = useController(() => loadOnce(load));
    return (
      <QelLoad load={people}>
        {(all) => (
          <QelCardList>
            {all.map(({ name }, index) => (
              <Person key={index} name={name} />
            ))}
          </QelCardList>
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
