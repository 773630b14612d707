import { GlobalStateService } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { addManifests, lazyScreen } from '@vandrel/framework/manifests';
import { BetaEligibilitySwitchService, FeatureSwitchService } from '@vandrel/framework/switches';
import type { PayrollTilePayPeriod } from '@vandrel/payroll/records';
import { quon } from '@vandrel/quon/quon';
import { beforeAll, expect, test, vi } from 'vitest';
import { startPayroll } from './open-payroll';

beforeAll(() => addManifests({ components: { QuonChat: lazyScreen(async () => () => null) } }));

const toIssues = 'PAYROLL_REMEDIATION';
const toPayroll = 'PAYROLL_HTML';
const chat = 'PAYROLL_ASSISTANT';

test.each<
  [
    intro: boolean,
    takesPart: boolean | Error,
    status: string,
    hasInsights: boolean,
    answer: string | undefined,
    opened: string | undefined,
  ]
>([
  [false, true, 'INITIAL', true, undefined, toIssues],
  [false, true, 'INITIAL', false, undefined, toPayroll],
  [false, true, 'ENTRY', true, undefined, toPayroll],
  [false, false, 'INITIAL', true, undefined, toPayroll],
  [false, new Error('Down'), 'INITIAL', true, undefined, toPayroll],
  [true, true, 'INITIAL', true, 'primary', chat],
  [true, true, 'INITIAL', true, 'secondary', toIssues],
  [true, true, 'INITIAL', false, 'secondary', toPayroll],
  [true, true, 'INITIAL', true, 'escape', undefined],
  [true, true, 'ENTRY', true, undefined, toPayroll],
  [true, false, 'INITIAL', true, undefined, toPayroll],
])(
  'Starting a payroll with intro %s, beta %s, status %s, insights %s and dialog answer %s opens %s',
  async (intro, takesPart, status, hasInsights, answer, expected) => {
    const opened: unknown[] = [];
    vi.spyOn(quon.api, 'loadApplication').mockImplementation(async (id) => opened.push(id));
    vi.spyOn(quon.api, 'loadChatDialog').mockImplementation(
      async (context) => void opened.push(context?.consumer),
    );
    provide(FeatureSwitchService, { isActive: () => intro });
    const isBetaEligibilityTruthyOnClients = async () => {
      if (takesPart instanceof Error) throw takesPart;
      return takesPart;
    };
    provide(BetaEligibilitySwitchService, { isBetaEligibilityTruthyOnClients });
    provide(GlobalStateService, { isAppAvailable: (id: string) => id === toIssues });
    const launch = vi.fn(async () => answer as 'primary');
    await startPayroll(
      { payPeriodId: 1, payPeriodStatusId: status, hasInsights } as PayrollTilePayPeriod,
      'A1',
      launch,
    );
    expect(opened).toEqual(expected ? [expected] : []);
    expect(launch.mock.calls).toHaveLength(answer ? 1 : 0);
  },
);
