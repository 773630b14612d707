import { QelAlert } from '@vandrel/framework/kit/alert';
import { mayOnlyLook } from './census-service';

export const StaffNote = () =>
  mayOnlyLook() && <QelAlert status="INFORMATION" text="census.staff" />;
