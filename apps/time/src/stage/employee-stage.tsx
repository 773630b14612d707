import { usePlace } from '@vandrel/framework/place';
import { OwnTime } from './own-time';
import { SupportedTime } from './supported-time';

/**
 * Shows the employee's own time. For the firm's staff, it shows the time of an employee whom they
 * choose.
 */
export const EmployeeStage = () =>
  usePlace().id === 'TAA_INTERNAL' ? <SupportedTime /> : <OwnTime />;
