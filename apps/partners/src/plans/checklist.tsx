import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { caidOf } from '../company';
import type { PlanOffering } from '../records/plans';
import { PLANS, planService } from './plans-service';
import type { Key } from './texts/en';

class ChecklistController {
  readonly offerings = new Load((caid: string) => planService.offerings({ caid }), {
    follows: PLANS,
  });

  connect({ company }: Place) {
    return company && this.offerings.start(caidOf(company));
  }
}

/**
 * The page with the types of benefit plans, and whether the company has chosen its plans of each
 * type.
 */
export function PlansChecklist() {
  useSubappRegistration();
  const text = useText<Key>();
  const { offerings } = useController(() => new ChecklistController());
  return (
    <>
      <QelUnifiedHeader
        titleKey="benefitPlans.title"
        information={text('benefitPlans.description')}
      />
      <QelLoad load={offerings}>
        {(all) => {
          if (all.length === 0)
            return (
              <QelEmptyStateMessage title="benefitPlans.none" description="benefitPlans.noneText" />
            );
          return (
            <QelCard header="benefitPlans.checklist">
              <QelCardList>
                {all.map((offering) => (
                  <QelRow
                    key={offering.type}
                    onOpen={() => openDrawer('vandrel.app.hnb.drawer.plans', { offering })}
                  >
                    <strong style={{ flex: 1 }}>
                      {text(`benefitPlans.type.${offering.type}`)}
                    </strong>
                    <OfferingStatus offering={offering} />
                  </QelRow>
                ))}
              </QelCardList>
            </QelCard>
          );
        }}
      </QelLoad>
    </>
  );
}

function OfferingStatus({ offering: { isWaived, selected, plans } }: { offering: PlanOffering }) {
  const text = useText<Key>();
  if (isWaived)
    return <QelStatusIndicator statusType="NEUTRAL" text="benefitPlans.status.waived" />;
  if (selected.length === 0)
    return <QelStatusIndicator statusType="WARNING" text="benefitPlans.status.open" />;
  return (
    <QelStatusIndicator
      statusType="SUCCESS"
      text={text('benefitPlans.status.selected', selected.length, plans.length)}
    />
  );
}
