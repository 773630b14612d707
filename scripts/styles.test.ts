import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

const files = Object.keys(import.meta.glob('../{packages/*,apps/*,shell}/src/**/*.css'));

test('no style is for whatever follows anything: with it, browsers style the whole page anew whenever something comes or goes', () => {
  const slow = files.filter((file) => /\*\s*[+~]\s*\*/.test(readFileSync(new URL(file, import.meta.url), 'utf8')));
  expect(files).toContain('../packages/framework/src/kit/picture-editor.css');
  expect(slow).toEqual([]);
});
