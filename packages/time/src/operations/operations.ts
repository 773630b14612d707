import type { AdminOperations } from './admin';
import type { EmployeeOperations } from './employee';

/** Every operation of the time service: a file for each area, joined so that two of them cannot give one name two meanings. */
export interface TimeOperations extends EmployeeOperations, AdminOperations {}
