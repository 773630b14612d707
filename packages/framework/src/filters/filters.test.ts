import { expect, test } from 'vitest';
import { Filters, loadedOptionsFilter, optionsFilter, screenFilter } from './filters';

const filters = (check?: ConstructorParameters<typeof Filters>[1]) =>
  new Filters(
    {
      status: optionsFilter({ open: 'Open', paid: 'Paid' }, ['open']),
      unit: loadedOptionsFilter(async () => []),
      period: screenFilter('2026-03'),
    },
    check,
  );
const kitchen = [{ id: '7', name: 'Kitchen' }];

test('Edited filters take effect only when they are applied, and a reset keeps fixed values', () => {
  const all = filters();
  all.edit({ status: [], unit: kitchen, period: '2026-04' });
  all.apply('unit', 'period');
  expect(all.applied).toEqual({ status: ['open'], unit: kitchen, period: '2026-04' });
  all.cancel();
  expect(all.edited.status).toEqual(['open']);
  all.clear();
  all.apply();
  expect(all.active).toEqual([]);
  expect(all.applied.period).toBe('2026-04');
  all.reset();
  all.apply();
  expect(all.active).toEqual(['status']);
  expect(all.applied.period).toBe('2026-04');
});

test('A filter counts once however many options are chosen, unless it combines several filters', () => {
  const scheduled = optionsFilter({ shifts: 'Scheduled', off: 'Time off' }, ['shifts', 'off']);
  const all = new Filters({
    status: optionsFilter({ a: 'A', b: 'B' }, ['a', 'b']),
    unit: loadedOptionsFilter(async () => []),
    plan: { ...scheduled, areSeveral: true },
  });
  expect(all.countOf(['status', 'unit', 'plan'])).toBe(3);
});

test('Filters that break a rule aren’t applied, and the user can complete them', () => {
  const all = filters(({ status, unit }) =>
    status.includes('paid') && unit.length === 0 ? ['Choose a unit, too.'] : [],
  );
  all.edit({ status: ['paid'] });
  expect(all.apply()).toBe(false);
  expect(all.refusals).toEqual(['Choose a unit, too.']);
  expect(all.applied.status).toEqual(['open']);
  all.edit({ unit: kitchen });
  expect(all.apply()).toBe(true);
  expect(all.refusals).toEqual([]);
  expect(all.applied.status).toEqual(['paid']);
});

test('Filters start with the saved values and reset to them, without options that no longer exist', () => {
  const all = filters();
  all.start({ status: ['paid', 'lost' as 'open'], unit: kitchen });
  all.edit({ status: [], unit: [] });
  all.reset();
  expect(all.edited).toEqual(all.applied);
  expect(all.applied).toEqual({ status: ['paid'], unit: kitchen, period: '2026-03' });
});
