import { RestOperationError } from '@vandrel/framework/errors';
import { expect, test } from 'vitest';
import { isFileRefused } from './wizard';

test.each([
  [500, '400 Bad Request', true],
  [400, undefined, true],
  [403, undefined, true],
  [400, '400 Bad Request: 404 Not Found', false],
  [500, undefined, false],
])(
  'A file whose upload returns %i and "%s" is refused for good: %s',
  (status, description, isRefused) => {
    const causedBy = { status, data: { description }, headers: {}, xhrStatus: 'complete' };
    expect(isFileRefused(new RestOperationError('', { causedBy }))).toBe(isRefused);
  },
);
