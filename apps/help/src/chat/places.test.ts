import { beforeEach, expect, test, vi } from 'vitest';
import { clampDialogPosition } from './places';

beforeEach(() => {
  vi.stubGlobal('innerWidth', 800);
  vi.stubGlobal('innerHeight', 600);
});

test.each([
  {
    position: { insetBlockEnd: '700px', insetInlineEnd: '-20px', insetBlockStart: 'auto' },
    height: 500,
    expected: { insetBlockEnd: '100px', insetInlineEnd: '0px', insetBlockStart: 'auto' },
  },
  {
    position: { insetBlockStart: '80px', insetInlineStart: '900px' },
    height: 700,
    expected: { insetBlockStart: '0px', insetInlineStart: '400px' },
  },
])('The chat window is kept on screen: $position', ({ position, height, expected }) => {
  expect(clampDialogPosition(position, { width: 400, height })).toEqual(expected);
});
