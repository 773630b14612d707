import { expect, test } from 'vitest';
import type { DocumentAction } from '../data/records';
import { progressOf } from './progress';

test.each<
  [
    DocumentAction,
    shared: number,
    done: number,
    header: readonly unknown[],
    text: readonly unknown[],
    percent?: number,
  ]
>([
  ['E_SIGNATURE', 4, 1, ['many.E_SIGNATURE', 3], ['shared', 4], 25],
  ['FILLABLE_ESIGN', 1, 0, ['one.E_SIGNATURE'], ['sharedOne'], 0],
  ['ACKNOWLEDGE', 3, 2, ['one.ACKNOWLEDGE'], ['shared', 3], 67],
  ['FILLABLE_FORM', 8, 1, ['many.FILLABLE_FORM', 7], ['shared', 8], 13],
  ['UPLOAD_REQUEST', 3, 3, ['complete.UPLOAD_REQUEST'], ['shared', 3], 100],
  // One of the two people acted before the document was unshared with them.
  ['ACKNOWLEDGE', 1, 2, ['complete.ACKNOWLEDGE'], ['sharedOne'], 100],
  ['ACKNOWLEDGE', 0, 0, ['unshared'], ['unsharedText'], undefined],
  ['NONE', 0, 0, ['asksNothing'], ['unsharedText'], undefined],
  ['NONE', 2, 0, ['asksNothing'], ['shared', 2], undefined],
])(
  'Shows the progress of a document with the action %s, shared with %i people and done by %i',
  (action, shareCount, actionCount, header, text, percent) => {
    const withPrefix = ([key, ...count]: readonly unknown[]) => [
      `documents.progress.${key}`,
      ...count,
    ];
    expect(progressOf(action, { shareCount, actionCount })).toEqual({
      header: withPrefix(header),
      text: withPrefix(text),
      percent,
    });
  },
);
