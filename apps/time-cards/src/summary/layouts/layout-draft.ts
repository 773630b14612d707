import type { PayCategory } from '@vandrel/time/operations';
import { keyOf, standardLayoutId, statusCategory } from './pay-categories';

/** What somebody does with a layout: a new one, one that they have, or a copy of any. */
export type LayoutTask = { action: 'ADD' } | { action: 'EDIT' | 'COPY'; id: number; name: string };

/** A layout that is being put together. */
export interface LayoutDraft {
  name: string;
  /** In their order. Before them stands whose time card it is. */
  columns: readonly PayCategory[];
}

export const longestName = 30;

export const newDraft: LayoutDraft = { name: '', columns: [statusCategory] };
export const nameOfCopy = (prefix: string, name: string) => `${prefix}${name}`.slice(0, longestName).trimEnd();

/** The standard layout can only be looked at, and copied. */
export const isFixed = (task: LayoutTask) => task.action === 'EDIT' && task.id === standardLayoutId;

/** Those that are chosen now: who was there keeps their place, and the others follow. */
export function withChosenColumns(columns: readonly PayCategory[], chosen: readonly PayCategory[]): readonly PayCategory[] {
  const keys = new Set(chosen.map(keyOf));
  const known = new Set(columns.map(keyOf));
  return [...columns.filter((one) => keys.has(keyOf(one))), ...chosen.filter((one) => !known.has(keyOf(one)))];
}

/** Somebody else's layout has the name already. Its own one may stay. */
export function isTaken({ name }: LayoutDraft, names: readonly string[], task: LayoutTask): boolean {
  const others = task.action === 'EDIT' ? names.filter((one) => one !== task.name) : names;
  const wanted = name.trim().toLowerCase();
  return others.some((one) => one.trim().toLowerCase() === wanted);
}
