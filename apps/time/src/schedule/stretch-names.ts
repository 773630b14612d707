import { payTypes } from '@vandrel/time/codes';

/** The names for the parts of a shift. The texts are defined with the stage and the schedule. */
export const stretchNames = {
  work: 'app.time.Work',
  meal: 'app.time.Meal',
  break: 'app.time.Break',
  transfer: 'app.time.Transfer',
} as const;
export type StretchKind = keyof typeof stretchNames;

const kinds: Partial<Record<number, StretchKind>> = {
  [payTypes.WORK]: 'work',
  [payTypes.MEAL]: 'meal',
  [payTypes.BREAK]: 'break',
  [payTypes.TRANSFER]: 'transfer',
};
export const stretchKindOf = (payTypeId: number): StretchKind | undefined => kinds[payTypeId];
