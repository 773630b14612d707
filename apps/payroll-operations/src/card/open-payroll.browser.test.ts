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

interface Situation {
  status: string;
  hasInsights: boolean;
  isInBeta: boolean | Error;
  /** True if a dialog offers the assistant. */
  hasIntro: boolean;
  /** How the user answers that dialog. Missing if it doesn't appear. */
  answer?: string;
}
const usualSituation: Situation = {
  status: 'INITIAL',
  hasInsights: true,
  isInBeta: true,
  hasIntro: false,
};

test.each<[changes: Partial<Situation>, opened: string | undefined]>([
  [{}, toIssues],
  [{ hasInsights: false }, toPayroll],
  [{ status: 'ENTRY' }, toPayroll],
  [{ isInBeta: false }, toPayroll],
  [{ isInBeta: new Error('Down') }, toPayroll],
  [{ hasIntro: true, answer: 'primary' }, chat],
  [{ hasIntro: true, answer: 'secondary' }, toIssues],
  [{ hasIntro: true, answer: 'secondary', hasInsights: false }, toPayroll],
  [{ hasIntro: true, answer: 'escape' }, undefined],
  [{ hasIntro: true, status: 'ENTRY' }, toPayroll],
  [{ hasIntro: true, isInBeta: false }, toPayroll],
])(
  'Starting a new payroll that has insights, in a company of the beta, but with %o, opens %s',
  async (changes, expected) => {
    const { status, hasInsights, isInBeta, hasIntro, answer } = { ...usualSituation, ...changes };
    const openedScreens: unknown[] = [];
    vi.spyOn(quon.api, 'loadApplication').mockImplementation(async (id) => openedScreens.push(id));
    vi.spyOn(quon.api, 'loadChatDialog').mockImplementation(
      async (context) => void openedScreens.push(context?.consumer),
    );
    provide(FeatureSwitchService, { isActive: () => hasIntro });
    const isBetaEligibilityTruthyOnClients = async () => {
      if (isInBeta instanceof Error) throw isInBeta;
      return isInBeta;
    };
    provide(BetaEligibilitySwitchService, { isBetaEligibilityTruthyOnClients });
    provide(GlobalStateService, { isAppAvailable: (id: string) => id === toIssues });
    const launch = vi.fn(async () => answer as 'primary');
    await startPayroll(
      { payPeriodId: 1, payPeriodStatusId: status, hasInsights } as PayrollTilePayPeriod,
      'A1',
      launch,
    );
    expect(openedScreens).toEqual(expected ? [expected] : []);
    expect(launch.mock.calls).toHaveLength(answer ? 1 : 0);
  },
);
