import { QelAlert } from '@vandrel/framework/kit/alert';
import { mayOnlyLook } from './census-service';

/** Tells the firm’s staff why they can’t save. */
export const StaffNote = () => mayOnlyLook() && <QelAlert status="INFORMATION" text="census.staff" />;
