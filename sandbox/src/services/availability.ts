import type { Service } from '../area';

/** Which applications are down for maintenance. */
export function availability(app: Service) {
  app.get('/landing_remote/v1/checkAppAvailability', (context) => {
    const down = context.var.world.applications.filter((one) => one.isDown).map((one) => one.id);
    const also = context.req.query('overrideApps')?.split(',') ?? [];
    return context.json({ unavailableApps: [...down, ...also].filter(Boolean) });
  });
}
