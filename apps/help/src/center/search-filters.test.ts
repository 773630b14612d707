import { expect, test } from 'vitest';
import type { ArticleSummary } from '../records/center';
import { allTopicsId, filtersAfterChange, newFilters, passes } from './search-filters';

const topics = ['PAY', 'TIME', 'PEOPLE', 'REPORTS', 'COMPANY'];
const chooseUserType = (value: string) => ({ type: 'radio', id: '', value, checked: true });
const checkbox = { type: 'checkbox', id: '', value: '' };
const uncheckAll = { ...checkbox, id: allTopicsId, checked: false };
const check = (topic: string) => ({ ...checkbox, value: topic, checked: true });
const uncheck = (topic: string) => ({ ...checkbox, value: topic, checked: false });

/** Returns the filters after an administrator has changed these controls. */
const filtersAfter = (...controls: Parameters<typeof filtersAfterChange>[1][]) =>
  controls.reduce(filtersAfterChange, newFilters(topics, 'admin'));

const payForEmployees = { id: '1', topic: 'PAY', userTypes: ['employee'] } as ArticleSummary;

test.each([
  {
    what: 'no filter',
    filters: filtersAfter(),
    counts: { userFilterCount: 0, topicFilterCount: 0, areAllTopicsSelected: true },
    isShown: true,
  },
  {
    what: 'another kind of user',
    filters: filtersAfter(chooseUserType('admin')),
    counts: { userFilterCount: 1, topicFilterCount: 0, areAllTopicsSelected: true },
    isShown: false,
  },
  {
    what: 'all users again',
    filters: filtersAfter(chooseUserType('admin'), chooseUserType('ALL')),
    counts: { userFilterCount: 0, topicFilterCount: 0, areAllTopicsSelected: true },
    isShown: true,
  },
  {
    what: 'no topic',
    filters: filtersAfter(uncheckAll),
    counts: { userFilterCount: 0, topicFilterCount: 0, areAllTopicsSelected: false },
    isShown: false,
  },
  {
    what: 'two of five topics',
    filters: filtersAfter(uncheckAll, check('PAY'), check('TIME')),
    counts: { userFilterCount: 0, topicFilterCount: 2, areAllTopicsSelected: false },
    isShown: true,
  },
  {
    what: 'a topic unchecked and checked again',
    filters: filtersAfter(uncheck('PAY'), check('PAY')),
    counts: { userFilterCount: 0, topicFilterCount: 0, areAllTopicsSelected: true },
    isShown: true,
  },
  {
    what: 'the topic whose card was clicked',
    filters: newFilters(topics, 'admin', 'PAY'),
    counts: { userFilterCount: 0, topicFilterCount: 1, areAllTopicsSelected: false },
    isShown: true,
  },
])('Help search counts and applies the filters: $what', ({ filters, counts, isShown }) => {
  expect(filters).toMatchObject(counts);
  expect(passes(filters, payForEmployees)).toBe(isShown);
});
