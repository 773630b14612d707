import type { SandboxApp } from '../area';
import type { World } from '../world';

export const trackingAddress = '/sandbox/tracked';
const recordsKept = 5000;

/** Receives the page's events, timings and errors. */
export function addTrackingRoutes(app: SandboxApp) {
  const recordsOf = (world: World) => world.sharedBook<object[]>('tracked', () => []);

  app.post(trackingAddress, async (context) => {
    const records = recordsOf(context.var.world);
    records.push(...JSON.parse(await context.req.text()));
    records.splice(0, records.length - recordsKept);
    return context.body(null, 204);
  });

  /** `?find=` searches for any text, such as the number on the page for critical errors. */
  app.get(trackingAddress, (context) => {
    const text = context.req.query('find') ?? '';
    return context.json(
      recordsOf(context.var.world).filter((record) => JSON.stringify(record).includes(text)),
    );
  });
}
