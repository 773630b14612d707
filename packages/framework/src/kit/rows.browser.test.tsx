import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useController } from '../controller/controller';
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
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  onTestFinished(() => root.unmount());
  root.render(<People />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('1 entry can’t be shown.');
  await expect.element(page.getByText('ANA')).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.element(page.getByText('BEN')).toBeVisible();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});
