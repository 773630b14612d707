import { expect, test } from 'vitest';
import { getPlugins } from './page-tracking';

test('A browser plugin without a version uses the one in its description', () => {
  const plugin = (description: string, version?: string) => ({
    name: 'Viewer',
    description,
    version,
  });
  const versions = ['Flash 32.0 r0', 'Reader 11.2 (beta)', 'Version 5 only', 'No digits'].map(
    (text) => getPlugins([plugin(text)])[0]?.version,
  );
  expect(versions).toEqual(['32.0 r0', '11.2 ', '0.0', '0.0']);
  expect(getPlugins([plugin('1.2 r3', '9.9')])[0]?.version).toBe('9.9');
});
