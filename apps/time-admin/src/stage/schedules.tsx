import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { usePlace } from '@vandrel/framework/place';

/** The tab with the schedules, which are a separate application. */
export const Schedules = () => (
  <QelZrtLazyload component="AdminSchedules" loadArguments={[usePlace()]} />
);
