import { analytics } from '@vandrel/framework/analytics';
import { startCase } from 'es-toolkit';
import type { PlanOffering, PlanSelection, ServiceArea } from '../records/plans';

const HNB_CATEGORY = 'Health and Benefits';
const HNB_ADMIN_BENEFITS_SETUP = 'Benefits Setup';

const typeOf = ({ type }: PlanOffering) => startCase(type.toLowerCase());
const labelOf = (offering: PlanOffering) => `Plan Selection: ${typeOf(offering)}`;
function statusOf({ isWaived, selected }: PlanSelection): string {
  if (isWaived) return 'Opted Out';
  return selected.length > 0 ? 'Selected' : 'Not Selected';
}

export const planAnalytics = analytics(
  {
    category: HNB_CATEGORY,
    area: HNB_CATEGORY,
    188: HNB_ADMIN_BENEFITS_SETUP,
    workflow: HNB_ADMIN_BENEFITS_SETUP,
  },
  {
    toChecklist: (offering: PlanOffering, chosen: PlanSelection) => ({
      action: `Plan Setup Navigation: ${typeOf(offering)}`,
      label: 'Plans Checklist',
      where: labelOf(offering),
      subject: typeOf(offering),
      leadsTo: 'Benefits Setup: Plans Checklist',
      detail: statusOf(chosen),
      controlText: 'To Checklist',
    }),
    openEmployees: (
      offering: PlanOffering,
      chosen: PlanSelection,
      { name, employees }: ServiceArea,
    ) => ({
      action: 'Open Employee List',
      label: name,
      where: labelOf(offering),
      subject: typeOf(offering),
      employeeCount: employees.length,
      offeredCount: offering.plans.length,
      selectedCount: chosen.selected.length,
    }),
  },
);
