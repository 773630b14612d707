import { usePlace } from '@vandrel/framework/place';
import { OwnTime } from './own-time';
import { SupportedTime } from './supported-time';

/** People's own time; and the same for staff, who choose whose it is. */
export const EmployeeStage = () => (usePlace().id === 'TAA_INTERNAL' ? <SupportedTime /> : <OwnTime />);
