import { draw } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { SummaryCard } from './summary-card';

test('The average score has the same number format in Spanish as all other figures', async () => {
  const locale = inject(LocaleService);
  locale.setLocaleId('es');
  onTestFinished(() => locale.setLocaleId('en'));
  draw(<SummaryCard sections={[]} highest={5} averageScore={3.4567} />);
  await expect.element(page.getByRole('definition').first()).toHaveTextContent(/^3\.5$/);
});
