import '../time-off.css';
import { workingCompany } from '@vandrel/framework/global-state';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { loadTimeOffEnvironment } from '../environment';
import { Requests } from './requests';

/** The list of requests without the calendar, for pages that embed it. */
export const TAAAdminTimeOffRequests = withLazyloadBoundary(Requests, {
  mapLoadToProps: async () => ({
    environment: await loadTimeOffEnvironment(workingCompany()),
  }),
});
