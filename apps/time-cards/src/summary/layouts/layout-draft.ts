import type { PayCategory } from '@vandrel/time/operations';
import { keyOf, standardLayoutId, statusCategory } from './pay-categories';

export type LayoutTask = { action: 'ADD' } | { action: 'EDIT' | 'COPY'; id: number; name: string };

export interface LayoutDraft {
  name: string;
  /** The columns in order. The employee's name always comes first and isn't listed. */
  columns: readonly PayCategory[];
}

export const longestName = 30;

export const newDraft: LayoutDraft = { name: '', columns: [statusCategory] };
export const nameOfCopy = (prefix: string, name: string) =>
  `${prefix}${name}`.slice(0, longestName).trimEnd();

/** Returns true for the standard layout, which can be viewed and copied, but not changed. */
export const isFixed = (task: LayoutTask) => task.action === 'EDIT' && task.id === standardLayoutId;

/** Returns the chosen columns. Existing ones keep their position, and new ones follow. */
export function withChosenColumns(
  columns: readonly PayCategory[],
  chosenColumns: readonly PayCategory[],
): readonly PayCategory[] {
  const chosenKeys = new Set(chosenColumns.map(keyOf));
  const existingKeys = new Set(columns.map(keyOf));
  return [
    ...columns.filter((one) => chosenKeys.has(keyOf(one))),
    ...chosenColumns.filter((one) => !existingKeys.has(keyOf(one))),
  ];
}

/** Returns true if another layout already has this name. */
export function isTaken(
  { name }: LayoutDraft,
  names: readonly string[],
  task: LayoutTask,
): boolean {
  const otherNames = task.action === 'EDIT' ? names.filter((one) => one !== task.name) : names;
  const wantedName = name.trim().toLowerCase();
  return otherNames.some((one) => one.trim().toLowerCase() === wantedName);
}
