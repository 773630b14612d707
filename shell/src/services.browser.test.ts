import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { registerServices } from './services';

const sources = import.meta.glob<string>(['../../packages/framework/src/*/*.ts', '!**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
});

test('Every framework service can be found by its name', () => {
  registerServices();
  const names = Object.values(sources).flatMap((source) =>
    Array.from(source.matchAll(/registeredName = '(\w+)'/g), ([, name]) => name!),
  );
  expect(names.length).toBeGreaterThan(20);
  for (const name of [...names, 'DirtyFormRegistry', 'VandrelQuon'])
    expect(inject(name), name).toBeDefined();
});
