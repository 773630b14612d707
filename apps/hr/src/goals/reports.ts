import { analytics } from '@vandrel/framework/analytics';

const timer = (name: string) => `Goals - ${name}`;

/** How long people wait for goals. */
export const goalTimings = analytics(
  { category: 'Quon HR', subProduct: 'Goals' },
  {
    loadEmployeeTileStart: { start: timer('Load Employee Tile') },
    loadEmployeeTileStop: { stop: timer('Load Employee Tile') },
    loadGoalsListStart: { start: timer('Load Goals List') },
    loadGoalsListStop: { stop: timer('Load Goals List') },
    saveGoalStart: { start: timer('Save Goal') },
    saveGoalStop: { stop: timer('Save Goal') },
  },
);
