import { today } from '@vandrel/core/day';
import { orderBy } from 'es-toolkit';
import type { Communication } from '../inbox/communication';
import type { Key } from '../texts/en';
import { dueDay } from '../todos/due-day';

export type NotificationFilter = 'ALL' | 'TODO' | 'DONE' | 'UPDATE' | 'UNREAD' | 'DISMISSED';
export type NotificationOrder = 'newest' | 'oldest' | 'due';

interface FilterRule {
  text: Key;
  /** The filter that this one narrows further. */
  within?: NotificationFilter;
  /** The possible sort orders. The first one is the default. */
  orders: readonly [NotificationOrder, ...NotificationOrder[]];
  /** `isNews` is true if the user sees the notification for the first time. */
  selects(one: Communication, isNews?: boolean): boolean;
}

const isOpen = ({ type, doneDate }: Communication) => type === 'TODO' && !doneDate;
const isUpdate = ({ type, isDismissed }: Communication) => type === 'UPDATE' && !isDismissed;
const byAge = ['newest', 'oldest'] as const;

export const filterRules: Readonly<Record<NotificationFilter, FilterRule>> = {
  ALL: {
    text: 'notifications.filter.all',
    orders: byAge,
    selects: (one) => isOpen(one) || isUpdate(one),
  },
  TODO: { text: 'notifications.filter.todos', orders: ['due', ...byAge], selects: isOpen },
  DONE: {
    text: 'notifications.filter.done',
    within: 'TODO',
    orders: ['newest'],
    selects: ({ type, doneDate }) => type === 'TODO' && Boolean(doneDate),
  },
  UPDATE: { text: 'notifications.filter.updates', orders: byAge, selects: isUpdate },
  UNREAD: {
    text: 'notifications.filter.new',
    within: 'UPDATE',
    orders: byAge,
    selects: (one, isNews = false) => isUpdate(one) && isNews,
  },
  DISMISSED: {
    text: 'notifications.filter.dismissed',
    within: 'UPDATE',
    orders: ['newest'],
    selects: ({ type, isDismissed }) => type === 'UPDATE' && isDismissed,
  },
};

const isOverdue = (one: Communication) =>
  isOpen(one) && Boolean(one.dueDate) && dueDay(one.dueDate) < today();
/**
 * Puts overdue to-dos first. Tiles show only the first rows, and new updates would push overdue
 * to-dos out.
 */
export const overdueFirst = (rows: readonly Communication[]): Communication[] =>
  orderBy(rows, [isOverdue], ['desc']);

/** Sorts communications. Those without a date come last. */
export function sortCommunications(
  rows: readonly Communication[],
  order: NotificationOrder,
): Communication[] {
  if (order === 'due') return orderBy(rows, [({ dueDate }) => dueDate ?? '9'], ['asc']);
  return orderBy(
    rows,
    [({ doneDate, visibleSince }) => doneDate ?? visibleSince ?? ''],
    [order === 'newest' ? 'desc' : 'asc'],
  );
}
