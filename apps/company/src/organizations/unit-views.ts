import type { StepView } from '@vandrel/framework/steps';
import type { StructureUnitView } from './structure-stage';

export const unitViews: Readonly<Record<StructureUnitView, StepView<StructureUnitView>>> = {
  unit: { load: () => import('./unit-stage').then(({ EntOrgStage }) => EntOrgStage) },
  unitHistory: { load: () => import('./unit-history').then(({ UnitHistory }) => UnitHistory) },
};
