import type { SandboxApp } from '../area';

/** Reports no application as down for maintenance, except those that the address names. */
export function addAvailabilityRoutes(app: SandboxApp) {
  app.get('/landing_remote/v1/checkAppAvailability', (context) => {
    return context.json({
      unavailableApps: (context.req.query('overrideApps') ?? '').split(',').filter(Boolean),
    });
  });
}
