import { expect, test } from 'vitest';
import { getSupportedExtensions } from './file-types';

test.each([
  ['image/*', ['gif', 'jpeg', 'jpg', 'png']],
  ['application/zip', ['zip']],
  ['application/x-zip-encoded', ['zip']],
  ['application/7z', []],
  ['plain/zip', []],
  ['', []],
])('The file type %s has the extensions %j', (type, extensions) => {
  expect(getSupportedExtensions(type)).toEqual(extensions);
});
