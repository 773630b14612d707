import type { Service } from '../../sandbox';

const on = ['PAYROLL_WIRE_TRANSFER_CHANGE', 'PAYROLL_PREMIUM_PROCESSING_DEADLINES', 'PAYROLL_NATIONAL_ACCOUNTS_CODE_CHECK'];

/** Says in the start-up reply which of payroll's features are switched on. It has to be joined before the service that gives the reply. */
export function payrollSwitches(app: Service) {
  app.use('/landing_remote/json', async (context, next) => {
    await next();
    if (!context.res.ok) return;
    const reply = await context.res.json();
    Object.assign(reply.transferObject.window.vandrelDynamic.landing.featureSwitches, Object.fromEntries(on.map((name) => [name, true])));
    context.res = context.json(reply);
  });
}
