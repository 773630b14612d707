import { expect, test } from 'vitest';
import type { ArticleSummary } from '../records/center';
import { allTopicsId, changedBy, newFilters, passes, type SearchFilters } from './search-filters';

const topics = ['PAY', 'TIME', 'PEOPLE', 'REPORTS', 'COMPANY'];
const radio = (value: string) => ({ type: 'radio', id: '', value, checked: true });
const all = (checked: boolean) => ({ type: 'checkbox', id: allTopicsId, value: 'on', checked });
const topic = (value: string, checked: boolean) => ({ type: 'checkbox', id: '', value, checked });
const after = (...controls: Parameters<typeof changedBy>[1][]) =>
  controls.reduce(changedBy, newFilters(topics, 'admin'));
const onlyPay = newFilters(topics, 'admin', 'PAY');

const payForEmployees = { id: '1', topic: 'PAY', userTypes: ['employee'] } as ArticleSummary;

test.each<[what: string, SearchFilters, counts: unknown[], passes: boolean]>([
  ['everything', after(), [0, 0, true], true],
  ['another kind of user', after(radio('admin')), [1, 0, true], false],
  ['everybody again', after(radio('admin'), radio('ALL')), [0, 0, true], true],
  ['no topic', after(all(false)), [0, 0, false], false],
  [
    'two topics of five',
    after(all(false), topic('PAY', true), topic('TIME', true)),
    [0, 2, false],
    true,
  ],
  [
    'the last one that was missing',
    after(topic('PAY', false), topic('PAY', true)),
    [0, 0, true],
    true,
  ],
  ['what a topic’s card opens', onlyPay, [0, 1, false], true],
])('Help search counts and applies the filters: %s', (_what, filters, counts, isShown) => {
  const { userFilterCount, topicFilterCount, areAllTopicsSelected } = filters;
  expect([userFilterCount, topicFilterCount, areAllTopicsSelected]).toEqual(counts);
  expect(passes(filters, payForEmployees)).toBe(isShown);
});
