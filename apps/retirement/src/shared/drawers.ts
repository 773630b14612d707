import type { Participant, PlanCompany, RetirementWorker } from './records';

/**
 * The drawers that change the employees of a plan. Open them with `openDrawer` from
 * `@vandrel/framework/drawers`.
 */
export const censusDrawers = {
  add: 'AddEmployeeDrawer',
  addFromFile: 'AddEmployeesDrawer',
  edit: 'EditEmployeeDrawer',
  classification: 'EmployeeClassificationDrawer',
  profile: 'EmployeeProfileDrawer',
} as const;

/** The company that the employee is added to. */
export interface CompanyDrawerContext {
  company: PlanCompany;
}
/** `bisId` is set if the employee already exists in another system. */
export interface AddEmployeeDrawerContext extends CompanyDrawerContext {
  bisId?: string;
}
export interface EmployeeDrawerContext extends CompanyDrawerContext {
  /** Has the same properties as a row of the employee list. */
  employee: Pick<Participant, 'employeeNumber' | 'firstName' | 'lastName' | 'links'> &
    Pick<RetirementWorker, 'missingInfo'>;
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
