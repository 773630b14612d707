import type { Day } from '@vandrel/core/day';
import { rows } from '@vandrel/framework/answers';
import { inject } from '@vandrel/framework/injector';
import { criticalTransactionRecord, measured } from '@vandrel/framework/measured';
import { get, restService } from '@vandrel/framework/rest-service';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { measuredTransactions, missingPunchBeta } from '../codes/codes';

export interface MissingPunchInsight {
  insightId: string;
  date: Day;
}

const calls = { ownMissingPunches: rows(get<MissingPunchInsight>()('/companies/:caid/insights')) };

/**
 * Returns the days on which the user's own punches are incomplete. Empty if the company doesn't
 * take part in this beta.
 */
export async function loadMissingPunches(ssoCaid: string): Promise<readonly MissingPunchInsight[]> {
  const { type, switch: switchName, overrideType, overrideSwitch } = missingPunchBeta;
  const beta = inject(BetaEligibilitySwitchService);
  const isEligible = await beta.isBetaEligibilityTruthyOnClients(
    [ssoCaid],
    type,
    switchName,
    overrideType,
    overrideSwitch,
  );
  if (!isEligible) return [];

  const transaction = criticalTransactionRecord(measuredTransactions.EE_MISSING_PUNCH_LOAD);
  const headers = [...transaction.headers, { 'X-vndl-kvx-enabled-features': switchName }];
  const record = {
    category: 'TimeApp',
    action: 'attach',
    tags: ['employee', 'punchwidget', 'missingpunch', 'load'],
    criticalTransaction: { name: transaction.name, headers },
  };
  // The headers belong to this measured step, so each call has its own service.
  const service = restService(['tovlik.time.insights.remote.url', '/time-insights-rem'], calls, {
    headers: () => Object.assign({}, ...headers),
  });
  return measured('Load [TimeApp MissingPunch TimeTile]', record, () =>
    service.ownMissingPunches({ caid: ssoCaid }),
  );
}
