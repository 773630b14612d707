import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { usePlace } from '@vandrel/framework/place';

/** Who works when is an application of its own. */
export const Schedules = () => <QelZrtLazyload component="AdminSchedules" loadArguments={[usePlace()]} />;
