import './plans.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { caidOf } from '../company';
import type { PlanOffering, PlanSelection, ServiceArea } from '../records/plans';
import { getPlanCost } from './cost';
import { planAnalytics } from './plan-analytics';
import { planService } from './plans-service';
import type { Key } from './texts/en';

export interface PlansDrawerContext {
  offering: PlanOffering;
}

const selectionIn = ({ selected, isWaived }: PlanOffering): PlanSelection => ({
  selected: isWaived ? [] : selected,
  isWaived,
});

function planSelection(caid: string) {
  const edit = new EditDrawer<PlanSelection, PlansDrawerContext>({
    open: ({ offering }) => selectionIn(offering),
    async loadCurrent({ offering: { type } }) {
      const offerings = await planService.offerings({ caid });
      const present = offerings.find((one) => one.type === type);
      return present && selectionIn(present);
    },
    perChoice: () => ({ isWaived: { selected: [] } }),
    save: (selection, { offering: { type } }) => planService.select({ caid, type }, selection),
    toast: 'benefitPlans.saved',
    onLeave({ cause }, { offering }) {
      // Without a cause, the drawer isn't closing. Another drawer has opened above it.
      if (cause && edit.value) planAnalytics.toChecklist(offering, edit.value);
    },
  });
  return edit;
}

const Title = observer(function Title({ edit }: { edit: ReturnType<typeof planSelection> }) {
  const text = useText<Key>();
  return edit.context && text(`benefitPlans.type.${edit.context.offering.type}`);
});

export function PlansDrawer() {
  const text = useText<Key>();
  const { company } = usePlace();
  const edit = useController(() => planSelection(caidOf(company)));
  const openEmployees = (offering: PlanOffering, area: ServiceArea) => {
    planAnalytics.openEmployees(offering, edit.value!, area);
    void edit.openDrawer('vandrel.app.hnb.drawer.employees', { employees: area.employees });
  };
  return (
    <EditDrawerFrame edit={edit} title={<Title edit={edit} />}>
      {({ isWaived }) => {
        const { offering } = edit.context!;
        return (
          <>
            <fieldset className="benefit-plans">
              <legend>{text('benefitPlans.plans')}</legend>
              <p>{text('benefitPlans.costNote')}</p>
              {offering.plans.map((plan) => (
                <div key={plan.id}>
                  <QelCheck
                    {...edit.member('selected', plan.id)}
                    label={[plan.name, plan.carrier].filter(Boolean).join(' · ')}
                    disabled={isWaived}
                  />
                  <span>{getPlanCost(plan, text)}</span>
                </div>
              ))}
            </fieldset>
            <QelCheck {...edit.field('isWaived')} label="benefitPlans.waive" />
            {offering.serviceAreas.length > 0 && (
              <section>
                <h3>{text('benefitPlans.areas')}</h3>
                <QelCardList>
                  {offering.serviceAreas.map((area) => (
                    <QelRow key={area.name} onOpen={() => openEmployees(offering, area)}>
                      {text('benefitPlans.employees', area.name, area.employees.length)}
                    </QelRow>
                  ))}
                </QelCardList>
              </section>
            )}
          </>
        );
      }}
    </EditDrawerFrame>
  );
}
