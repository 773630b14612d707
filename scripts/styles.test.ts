import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

const files = Object.keys(import.meta.glob('../{packages/*,apps/*,shell}/src/**/*.css'));

test('No style uses a sibling selector between any two elements, which slows down the page', () => {
  const slow = files.filter((file) =>
    /\*\s*[+~]\s*\*/.test(readFileSync(new URL(file, import.meta.url), 'utf8')),
  );
  expect(files).toContain('../packages/framework/src/kit/picture-editor.css');
  expect(slow).toEqual([]);
});
