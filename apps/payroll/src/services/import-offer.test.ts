import { provide } from '@vandrel/framework/injector';
import { addManifests, lazyHostedComponent } from '@vandrel/framework/manifests';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { expect, test } from 'vitest';
import { shouldShowAIBanner, timeImportComponentId } from './import-offer';
import { PayrollClientService } from './payroll-client-service';

const entryPoint = 'PAYROLL_ITT_MORE_OPTIONS_ENTRYPOINT';
test.each([
  ['for companies with the beta flag', {}, true],
  ['for companies without the beta flag', { hasBetaFlag: false }, false],
  ['without its feature switch', { switches: ['PAYROLL_ITT_START_PAYROLL_UPDATES'] }, false],
  ['for companies that distribute labor', { hasJCLD: true }, false],
  ['for companies that get hours from time keeping', { hasQuonTime: true }, false],
  ['for users who may not submit payrolls', { canSubmit: false }, true],
  [
    'for users who may not submit payrolls, with the switch for started payrolls',
    { canSubmit: false, switches: ['PAYROLL_ITT_TOGGLE', entryPoint] },
    false,
  ],
  [
    'for users with access groups, with the switch for started payrolls',
    { hasAccessGroups: true, switches: ['PAYROLL_ITT_TOGGLE', entryPoint] },
    false,
  ],
])('Whether the time import is offered %s', (_, given, isOffered) => {
  const setting = {
    hasBetaFlag: true,
    switches: ['PAYROLL_ITT_TOGGLE'] as string[],
    hasJCLD: false,
    hasQuonTime: false,
    canSubmit: true,
    ...given,
  };
  addManifests({
    components: { [timeImportComponentId]: lazyHostedComponent(async () => () => null) },
  });
  provide(FeatureSwitchService, { isActive: (name) => setting.switches.includes(name) });
  const products = {
    hasJCLD: () => setting.hasJCLD,
    hasQuonTime: () => setting.hasQuonTime,
    hasSLD: () => false,
  };
  provide(PayrollClientService, products);
  const security = {
    canSubmit: () => setting.canSubmit,
    hasAccessGroups: () => 'hasAccessGroups' in setting,
  };
  const state = { client: { displayId: '1' }, payrollSecurity: security } as never;
  expect(shouldShowAIBanner(state, setting.hasBetaFlag)).toBe(isOffered);
});
