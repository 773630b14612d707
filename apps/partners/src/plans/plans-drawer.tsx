import './plans.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { without } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { caidOf } from '../company';
import type { PlanOffering, PlanSelection, ServiceArea } from '../records/plans';
import { getPlanCost } from './cost';
import { planReports } from './plan-reports';
import { planService } from './plans-service';
import type { Key } from './texts/en';

export interface PlansContext {
  offering: PlanOffering;
}

/** Null where none of the type is offered: what a colleague adds to a list meanwhile is not joined to that. */
type Choice = { selected: readonly string[] | null };
const choiceOf = ({ selected, isWaived }: PlanOffering): Choice => ({ selected: isWaived ? null : selected });
const selectionIn = ({ selected }: Choice): PlanSelection => ({ selected: selected ?? [], isWaived: selected === null });

function planSelection(caid: string) {
  const edit: EditDrawer<Choice, PlansContext> = new EditDrawer({
    open: ({ offering }) => choiceOf(offering),
    async now({ offering: { type } }) {
      const present = (await planService.all({ caid })).find((one) => one.type === type);
      return present && choiceOf(present);
    },
    save: (choice, { offering: { type } }) => planService.select({ caid, type }, selectionIn(choice)),
    toast: 'benefitPlans.saved',
    onLeft({ cause }) {
      // Without one, only another drawer has come over it.
      if (cause && edit.context && edit.value) planReports.toChecklist(edit.context.offering, selectionIn(edit.value));
    },
  });
  return edit;
}

const Title = observer(function Title({ edit }: { edit: ReturnType<typeof planSelection> }) {
  const text = useText<Key>();
  return edit.context && text(`benefitPlans.type.${edit.context.offering.type}`);
});

/** The plans of one type, with what they cost, of which a company offers some, or none. */
export function PlansDrawer() {
  const text = useText<Key>();
  const { company } = usePlace();
  const edit = useController(() => planSelection(caidOf(company)));
  /** Before they were waived. */
  const [former, setFormer] = useState<Choice['selected']>([]);
  const openEmployees = (offering: PlanOffering, area: ServiceArea) => {
    planReports.openEmployees(offering, selectionIn(edit.value!), area);
    void edit.ask('vandrel.app.hnb.drawer.employees', { employees: area.employees });
  };
  return (
    <EditFrame edit={edit} title={<Title edit={edit} />}>
      {({ selected }) => {
        const { offering } = edit.context!;
        return (
          <>
            <fieldset className="benefit-plans">
              <legend>{text('benefitPlans.plans')}</legend>
              <p>{text('benefitPlans.costNote')}</p>
              {offering.plans.map((plan) => (
                <div key={plan.id}>
                  <QelCheck
                    name={plan.id}
                    label={[plan.name, plan.carrier].filter(Boolean).join(' · ')}
                    value={selected?.includes(plan.id) ?? false}
                    disabled={selected === null}
                    onChange={(isOffered) => edit.change({ selected: isOffered ? [...selected!, plan.id] : without(selected!, plan.id) })}
                  />
                  <span>{getPlanCost(plan, text)}</span>
                </div>
              ))}
            </fieldset>
            <QelCheck
              name="isWaived"
              label="benefitPlans.waive"
              value={selected === null}
              // Whoever has ticked it by mistake finds the plans as they were.
              onChange={(waives) => {
                edit.change({ selected: waives ? null : former });
                setFormer(selected);
              }}
            />
            {offering.serviceAreas.length > 0 && (
              <section>
                <h3>{text('benefitPlans.areas')}</h3>
                <QelRows>
                  {offering.serviceAreas.map((area) => (
                    <QelRow key={area.name} onOpen={() => openEmployees(offering, area)}>
                      {text('benefitPlans.employees', area.name, area.employees.length)}
                    </QelRow>
                  ))}
                </QelRows>
              </section>
            )}
          </>
        );
      }}
    </EditFrame>
  );
}
