import { beforeEach, expect, test, vi } from 'vitest';
import { clampDialogPosition } from './places';

beforeEach(() => {
  vi.stubGlobal('innerWidth', 800);
  vi.stubGlobal('innerHeight', 600);
});

test.each([
  [
    { insetBlockEnd: '700px', insetInlineEnd: '-20px', insetBlockStart: 'auto' },
    500,
    { insetBlockEnd: '100px', insetInlineEnd: '0px', insetBlockStart: 'auto' },
  ],
  [
    { insetBlockStart: '80px', insetInlineStart: '900px' },
    700,
    { insetBlockStart: '0px', insetInlineStart: '400px' },
  ],
])('The chat window is kept on screen: %o', (position, height, expected) => {
  expect(clampDialogPosition(position, { width: 400, height })).toEqual(expected);
});
