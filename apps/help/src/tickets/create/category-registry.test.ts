import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { expect, test } from 'vitest';
import { type TicketCategory, TicketCategoryRegistry } from './category-registry';

test('Ticket categories are sorted by order and name, and disabled ones aren’t offered', () => {
  provide(LocaleService, { getLocaleId: () => 'es', text: (key) => key });
  const registry = new TicketCategoryRegistry();
  const add = (displayName: string, more?: Partial<TicketCategory>) =>
    registry.register({
      id: displayName,
      displayName,
      description: '',
      write: () => ({ title: '' }),
      ...more,
    });
  const offered = () => registry.getCategories().map(({ displayName }) => displayName);
  add('Billing', { order: 2 });
  add('Payroll', { order: 1 });
  add('Zapatos');
  add('Access');
  add('Ámbito');
  expect(offered()).toEqual(['Access', 'Ámbito', 'Zapatos', 'Payroll', 'Billing']);

  registry.setEnabled('Payroll', false);
  registry.setEnabled('Nobody', true);
  add('Access', { description: 'Who may do what' });
  expect(offered()).toEqual(['Access', 'Ámbito', 'Zapatos', 'Billing']);
  expect(registry.hasCategory('Payroll')).toBe(false);
  expect(registry.getCategory('Payroll')?.order).toBe(1);
  expect(registry.getCategory('Access')?.description).toBe('Who may do what');
  expect(registry.unregister('Access')).toBe(true);
  expect(registry.unregister('Access')).toBe(false);
  expect(registry.hasCategory('Access')).toBe(false);
});
