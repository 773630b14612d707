import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import type { ProcessOrigin } from '../templates/process-form';
import { stageActionAnalytics } from './stage-action-analytics';

const templates = 'Hiring: Dashboard: Preferences: Hiring Pipeline Templates';
const wizardStep = (mode: 'Add' | 'Edit') =>
  `Hiring: Dashboard: ${mode} Job Posting: Workflow and Managers`;

interface EventCase {
  event: keyof typeof stageActionAnalytics;
  origin: ProcessOrigin;
  definitionId: string;
  page: string;
  /** The page that opens next. */
  nextPage?: string;
}

test.each<EventCase>([
  {
    event: 'openTypes',
    origin: { isEdit: false, wizard: { isEdit: true } },
    definitionId: 'HRC:2104:20220408',
    page: `${wizardStep('Edit')}: Add Action`,
  },
  {
    event: 'open',
    origin: { isEdit: true, wizard: { isEdit: false } },
    definitionId: 'HRC:2091:20220408',
    page: wizardStep('Add'),
    nextPage: `${wizardStep('Add')}: Add Action`,
  },
  {
    event: 'cancel',
    origin: { isEdit: true },
    definitionId: 'HRC:2098:20220408',
    page: `${templates}: Edit Template: Edit Action`,
    nextPage: `${templates}: Edit Template`,
  },
  {
    event: 'cancel',
    origin: { isEdit: true, wizard: { isEdit: true } },
    definitionId: 'HRC:2098:20220408',
    page: `${wizardStep('Edit')}: Add Action`,
    nextPage: wizardStep('Edit'),
  },
  {
    event: 'remove',
    origin: { isEdit: false },
    definitionId: 'HRC:2108.5:20220408',
    page: `${templates}: Add Template: Add Action`,
  },
])(
  'Reports the event "$event" to analytics with the page where it happened ($origin)',
  ({ event, origin, definitionId, page, nextPage }) => {
    const fired = vi.spyOn(Tracker.events, 'fire');
    (stageActionAnalytics[event] as (origin: ProcessOrigin, count: number) => void)(origin, 2);
    const [action, record] = fired.mock.calls[0]!;
    expect(action).toBe(`${origin.isEdit ? 'Edit' : 'Add'} Hiring Pipeline Template: Selections`);
    expect(record).toMatchObject({ dimension05: definitionId, dimension32: page });
    expect((record as Record<string, unknown>)['dimension92']).toBe(nextPage);
  },
);
