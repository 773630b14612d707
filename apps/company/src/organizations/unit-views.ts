import type { StepView } from '@vandrel/framework/steps';
import type { UnitView } from './structure-stage';

export const unitViews: Readonly<Record<UnitView, StepView<UnitView>>> = {
  unit: { load: () => import('./unit-stage').then(({ EntOrgStage }) => EntOrgStage) },
  unitHistory: { load: () => import('./unit-history').then(({ UnitHistory }) => UnitHistory) },
};
