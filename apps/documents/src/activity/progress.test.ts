import { expect, test } from 'vitest';
import type { DocumentAction } from '../data/records';
import { progressOf } from './progress';

test.each<{
  action: DocumentAction;
  shareCount: number;
  actionCount: number;
  header: readonly unknown[];
  text: readonly unknown[];
  percent?: number;
}>([
  {
    action: 'E_SIGNATURE',
    shareCount: 4,
    actionCount: 1,
    header: ['many.E_SIGNATURE', 3],
    text: ['shared', 4],
    percent: 25,
  },
  {
    action: 'FILLABLE_ESIGN',
    shareCount: 1,
    actionCount: 0,
    header: ['one.E_SIGNATURE'],
    text: ['sharedOne'],
    percent: 0,
  },
  {
    action: 'ACKNOWLEDGE',
    shareCount: 3,
    actionCount: 2,
    header: ['one.ACKNOWLEDGE'],
    text: ['shared', 3],
    percent: 67,
  },
  {
    action: 'FILLABLE_FORM',
    shareCount: 8,
    actionCount: 1,
    header: ['many.FILLABLE_FORM', 7],
    text: ['shared', 8],
    percent: 13,
  },
  {
    action: 'UPLOAD_REQUEST',
    shareCount: 3,
    actionCount: 3,
    header: ['complete.UPLOAD_REQUEST'],
    text: ['shared', 3],
    percent: 100,
  },
  // One of the two people acted before the document was unshared with them.
  {
    action: 'ACKNOWLEDGE',
    shareCount: 1,
    actionCount: 2,
    header: ['complete.ACKNOWLEDGE'],
    text: ['sharedOne'],
    percent: 100,
  },
  {
    action: 'ACKNOWLEDGE',
    shareCount: 0,
    actionCount: 0,
    header: ['unshared'],
    text: ['unsharedText'],
  },
  {
    action: 'NONE',
    shareCount: 0,
    actionCount: 0,
    header: ['asksNothing'],
    text: ['unsharedText'],
  },
  { action: 'NONE', shareCount: 2, actionCount: 0, header: ['asksNothing'], text: ['shared', 2] },
])(
  'Shows the progress of a document with the action $action, shared with $shareCount people and done by $actionCount',
  ({ action, shareCount, actionCount, header, text, percent }) => {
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
