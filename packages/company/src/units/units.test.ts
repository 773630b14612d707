import { expect, test } from 'vitest';
import { unitTree } from './units';

const unit = (name: string, parent?: string) => ({
  primaryId: { entityKey: name },
  name,
  parent: parent ? { entityKey: parent } : undefined,
});

test('units stand below what they belong to; nobody is lost whose parent is missing', () => {
  expect(unitTree([unit('Shop', 'Main Street'), unit('Main Street'), unit('Bakery', 'Main Street'), unit('Kiosk', 'gone')])).toEqual([
    { id: 'Kiosk', displayName: 'Kiosk' },
    {
      id: 'Main Street',
      displayName: 'Main Street',
      children: [
        { id: 'Bakery', displayName: 'Bakery' },
        { id: 'Shop', displayName: 'Shop' },
      ],
    },
  ]);
});
