import type { Service } from '../area';

/** None is down for maintenance, but for those that the address names. */
export function availability(app: Service) {
  app.get('/landing_remote/v1/checkAppAvailability', (context) => {
    return context.json({ unavailableApps: (context.req.query('overrideApps') ?? '').split(',').filter(Boolean) });
  });
}
