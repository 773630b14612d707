import '../charges/charges.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { DayFields } from '../charges/charge-fields';
import { PayFields } from '../charges/pay-fields';
import { SelectorWatch } from '../charges/selector-use';
import type { Key } from '../texts/en';
import { unitReports } from './unit-analytics';
import { type UnitChoices, UnitEntry, type UnitForm } from './unit-form';
import { withAll } from './unit-tree';

export interface UnitFormContext {
  /** The id of the one that is edited. Left out, a new one. */
  id?: string;
  onSaved?(id: string, name: string): void;
}

type Choice = Parameters<typeof unitReports.choose>[0];
const watch = (choice: Choice) => new SelectorWatch((deed, use) => unitReports.choose(choice, deed, use));

class UnitFormController {
  readonly edit = new EditDrawer<UnitForm, UnitFormContext>({
    open: ({ id }) => this.entry.open(id),
    now: ({ id }) => (id === undefined ? undefined : this.entry.open(id)),
    perChoice: () => ({ payRateId: { customPayRateAmount: '' } }),
    save: async (form, { onSaved }) => {
      const id = await this.entry.save(form);
      onSaved?.(id, form.name.trim());
    },
    toast: 'company.unit.saved',
    onLeft: ({ cause }, { id }) => {
      const drawer = id === undefined ? 'ADD_DRAWER' : 'EDIT_DRAWER';
      if (cause === 'cancel') unitReports.cancel(drawer);
      else if (cause !== 'saved') unitReports.exit(drawer);
    },
  });
  readonly watches = {
    ADD_ORGANIZATION_INITIATE: watch('ADD_ORGANIZATION_INITIATE'),
    ADD_LOCATION_INITIATE: watch('ADD_LOCATION_INITIATE'),
  };
  private entry!: UnitEntry;

  connect(place: PlaceInCompany) {
    this.entry = new UnitEntry(place.company);
    return this.edit.connect(place);
  }
  get choices(): UnitChoices {
    return this.entry.choices!;
  }
  /** What a selector offers, and what becomes of that. */
  choiceOf(choice: Choice, options: readonly Option[], chosen: number, apply: (selection: readonly Option[]) => void) {
    const watch = this.watches[choice];
    return {
      options,
      onOpen: () => {
        watch.open();
        unitReports.openChoice(choice, this.edit.context?.id !== undefined, chosen > 0);
      },
      onWrite: (text: string) => watch.write(text, options, chosen),
      onCancel: () => watch.tell('CANCEL', options, chosen),
      onApply: (selection: readonly Option[]) => {
        watch.tell('APPLY', options, selection.length);
        apply(selection);
      },
    };
  }
}

/** A new unit, or one that there is. */
export const UnitFormDrawer = observer(function UnitFormDrawer() {
  const controller = useController(() => new UnitFormController());
  const { edit } = controller;
  const isNew = edit.context?.id === undefined;
  return (
    <EditFrame edit={edit} title={isNew ? 'company.unit.add' : 'company.unit.editThis'}>
      {(form) => <Fields controller={controller} form={form} />}
    </EditFrame>
  );
});

interface FieldsProps {
  controller: UnitFormController;
  form: UnitForm;
}

const Fields = observer(function Fields({ controller, form }: FieldsProps) {
  const text = useText<Key>();
  const { edit } = controller;
  const { parents, places, payRates } = controller.choices;
  const parent = withAll(parents).find(({ id }) => id === form.parent);
  const all = text('company.units.all');
  const named = (one: Option): Option => (one['unit']?.level === 0 ? { ...one, displayName: all } : one);
  const placeOptions = places.map(({ primaryId, locationName }) => ({ id: primaryId.entityKey, displayName: locationName }));
  return (
    <>
      <QelField {...edit.field('name')} label="company.unit.name" required error="company.unit.nameMissing" />
      <QelField {...edit.field('number')} label="company.unit.number" />
      <div className="company-choice">
        <strong>{text('company.unit.parent')}</strong>
        <QelOptionSelector
          header="company.unit.parent"
          collapsed
          value={parent ? [named(parent)] : []}
          {...controller.choiceOf('ADD_ORGANIZATION_INITIATE', parents.map(named), parent ? 1 : 0, ([option]) =>
            edit.change({ parent: `${option!.id}` }),
          )}
        />
      </div>
      <DayFields edit={edit} earliest={parent?.unit.startDate?.day} />
      {places.length > 0 && (
        <div className="company-choice">
          <strong>{text('company.unit.places')}</strong>
          <QelOptionSelector
            header="company.unit.places"
            multiple
            all
            value={placeOptions.filter(({ id }) => form.places.includes(id))}
            {...controller.choiceOf('ADD_LOCATION_INITIATE', placeOptions, form.places.length, (chosen) =>
              edit.change({ places: chosen.map(({ id }) => `${id}`) }),
            )}
          />
        </div>
      )}
      <PayFields
        edit={edit}
        names={['payRateId', 'customPayRateAmount']}
        label={text('company.unit.rate')}
        empty={text('company.unit.noRate')}
        options={payRates.map(({ id, name }) => [id, name])}
      />
    </>
  );
});
