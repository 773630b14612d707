import { provide } from '@vandrel/framework/injector';
import { addManifests, lazyHostedComponent } from '@vandrel/framework/manifests';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { expect, test } from 'vitest';
import { shouldShowAIBanner, timeImportComponentId } from './import-offer';
import { PayrollClientService } from './payroll-client-service';

const entryPoint = 'PAYROLL_ITT_MORE_OPTIONS_ENTRYPOINT';
test.each([
  ['everybody who takes part', {}, true],
  ['nobody who does not', { hasBetaFlag: false }, false],
  ['nobody while it is switched off', { switches: ['PAYROLL_ITT_START_PAYROLL_UPDATES'] }, false],
  ['no company that distributes labor', { hasJCLD: true }, false],
  ['no company whose hours come by themselves', { hasQuonTime: true }, false],
  ['also those who may not submit', { canSubmit: false }, true],
  [
    'not those who may not submit, with the newer way in',
    { canSubmit: false, switches: ['PAYROLL_ITT_TOGGLE', entryPoint] },
    false,
  ],
  [
    'nor those with access groups',
    { hasAccessGroups: true, switches: ['PAYROLL_ITT_TOGGLE', entryPoint] },
    false,
  ],
])('Time import is offered to %s', (_, given, isShown) => {
  const all = {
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
  provide(FeatureSwitchService, { isActive: (name) => all.switches.includes(name) });
  const products = {
    hasJCLD: () => all.hasJCLD,
    hasQuonTime: () => all.hasQuonTime,
    hasSLD: () => false,
  };
  provide(PayrollClientService, products);
  const security = {
    canSubmit: () => all.canSubmit,
    hasAccessGroups: () => 'hasAccessGroups' in all,
  };
  expect(
    shouldShowAIBanner(
      { client: { displayId: '1' }, payrollSecurity: security } as never,
      all.hasBetaFlag,
    ),
  ).toBe(isShown);
});
