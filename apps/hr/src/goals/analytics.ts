import { analytics } from '@vandrel/framework/analytics';

const timer = (name: string) => `Goals - ${name}`;

export const goalTimings = analytics(
  { category: 'Quon HR', subProduct: 'Goals' },
  {
    beginTile: { start: timer('Load Employee Tile') },
    endTile: { stop: timer('Load Employee Tile') },
    beginList: { start: timer('Load Goals List') },
    endList: { stop: timer('Load Goals List') },
    beginSave: { start: timer('Save Goal') },
    endSave: { stop: timer('Save Goal') },
  },
);
