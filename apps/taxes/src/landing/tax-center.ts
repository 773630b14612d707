import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { BetaEligibilitySwitchService, isSwitchedOn } from '@vandrel/framework/switches';
import { TAX_AGENCIES_CHANGED } from '../shared/agency-client';
import { TAX_TASKS_CHANGED, taxCenter } from '../shared/client';
import { penaltyBeta, taxSwitches } from '../shared/codes';

async function checkCanFollowPenalties(caid: string): Promise<boolean> {
  const { type, typeSwitch, overrideType, overrideSwitch } = penaltyBeta;
  if (!isSwitchedOn(taxSwitches.penalties)) return false;
  const betas = inject(BetaEligibilitySwitchService);
  const isInBeta = await betas.isBetaEligibilityTruthyOnClients(
    [caid],
    type,
    typeSwitch,
    overrideType,
    overrideSwitch,
  );
  return isInBeta ?? false;
}

export class TaxCenterController {
  readonly tasks = new Load((caid: string) => taxCenter.tasks({ caid }), {
    follows: [TAX_TASKS_CHANGED, TAX_AGENCIES_CHANGED],
  });
  readonly dates = new Load((caid: string) => taxCenter.upcomingDates({ caid }));
  /** The link to the penalties is hidden until this is loaded, and if it fails. */
  readonly hasPenalties = new Load(checkCanFollowPenalties);

  constructor(private readonly caid: string) {}

  connect() {
    return [this.tasks, this.dates, this.hasPenalties].map((load) => load.start(this.caid));
  }
}
