import type { Participant, PlanCompany, RetirementWorker } from './records';

/** What changes the people of a plan. Each opens with `openDrawer` of `@vandrel/framework/drawers`. */
export const censusDrawers = {
  add: 'AddEmployeeDrawer',
  addFromFile: 'AddEmployeesDrawer',
  edit: 'EditEmployeeDrawer',
  classification: 'EmployeeClassificationDrawer',
  profile: 'EmployeeProfileDrawer',
} as const;

/** To whose people somebody is added. */
export interface CompanyDrawerContext {
  company: PlanCompany;
}
/** For somebody whom another system knows already. */
export interface AddEmployeeDrawerContext extends CompanyDrawerContext {
  bisId?: string;
}
export interface EmployeeDrawerContext extends CompanyDrawerContext {
  /** A row of a table will do. */
  employee: Pick<Participant, 'employeeNumber' | 'firstName' | 'lastName' | 'links'> & Pick<RetirementWorker, 'missingInfo'>;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    AddEmployeeDrawer: AddEmployeeDrawerContext;
    BillingStatementDeliveryReportsDrawer: CompanyDrawerContext;
    AddEmployeesDrawer: CompanyDrawerContext;
    EditEmployeeDrawer: EmployeeDrawerContext;
    EmployeeClassificationDrawer: EmployeeDrawerContext;
    EmployeeProfileDrawer: EmployeeDrawerContext;
  }
}
