import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import type { ProcessOrigin } from '../templates/process-form';
import { stageActionAnalytics } from './stage-action-analytics';

const templates = 'Hiring: Dashboard: Preferences: Hiring Pipeline Templates';
const wizard = (mode: string) => `Hiring: Dashboard: ${mode} Job Posting: Workflow and Managers`;

test.each<
  [
    keyof typeof stageActionAnalytics,
    ProcessOrigin,
    tag: string,
    at: string,
    to: string | undefined,
  ]
>([
  [
    'openKinds',
    { isEdit: false, wizard: { isEdit: true } },
    'HRC:2104:20220408',
    `${wizard('Edit')}: Add Action`,
    undefined,
  ],
  [
    'open',
    { isEdit: true, wizard: { isEdit: false } },
    'HRC:2091:20220408',
    wizard('Add'),
    `${wizard('Add')}: Add Action`,
  ],
  [
    'cancel',
    { isEdit: true },
    'HRC:2098:20220408',
    `${templates}: Edit Template: Edit Action`,
    `${templates}: Edit Template`,
  ],
  [
    'cancel',
    { isEdit: true, wizard: { isEdit: true } },
    'HRC:2098:20220408',
    `${wizard('Edit')}: Add Action`,
    wizard('Edit'),
  ],
  [
    'remove',
    { isEdit: false },
    'HRC:2108.5:20220408',
    `${templates}: Add Template: Add Action`,
    undefined,
  ],
])(
  'Reports the event "%s" to analytics with the place where it happened (%o)',
  (event, origin, tag, at, to) => {
    const fired = vi.spyOn(Tracker.events, 'fire');
    (stageActionAnalytics[event] as (origin: ProcessOrigin, count: number) => void)(origin, 2);
    const [action, record] = fired.mock.calls[0]!;
    expect(action).toBe(`${origin.isEdit ? 'Edit' : 'Add'} Hiring Pipeline Template: Selections`);
    expect(record).toMatchObject({ dimension05: tag, dimension32: at });
    expect((record as Record<string, unknown>)['dimension92']).toBe(to);
  },
);
