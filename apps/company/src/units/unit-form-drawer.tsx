import '../charges/charges.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { DateRangeFields } from '../charges/job-or-assignment-fields';
import { PayFields } from '../charges/pay-fields';
import { SelectorUsageTracker } from '../charges/selector-use';
import type { Key } from '../texts/en';
import { unitAnalytics } from './unit-analytics';
import { type UnitChoices, UnitEditor, type UnitForm } from './unit-form';
import { withDescendants } from './unit-tree';

export interface UnitFormDrawerContext {
  /** The id of the unit to edit. Missing for a new one. */
  id?: string;
  onSaved?(id: string, name: string): void;
}

type Choice = Parameters<typeof unitAnalytics.choose>[0];
const trackerOf = (choice: Choice) =>
  new SelectorUsageTracker((event, use) => unitAnalytics.choose(choice, event, use));

interface TrackedSelector {
  options: readonly Option[];
  selectionCount: number;
  onApply(selection: readonly Option[]): void;
}

class UnitFormController {
  readonly edit = new EditDrawer<UnitForm, UnitFormDrawerContext>({
    open: ({ id }) => this.editor.open(id),
    loadCurrent: ({ id }) => (id === undefined ? undefined : this.editor.open(id)),
    perChoice: () => ({ payRateId: { customPayRateAmount: '' } }),
    save: async (form, { onSaved }) => {
      const id = await this.editor.save(form);
      onSaved?.(id, form.name.trim());
    },
    toast: 'company.unit.saved',
    onLeave: ({ cause }, { id }) => {
      const drawer = id === undefined ? 'ADD_DRAWER' : 'EDIT_DRAWER';
      if (cause === 'cancel') unitAnalytics.cancel(drawer);
      else if (cause !== 'saved') unitAnalytics.exit(drawer);
    },
  });
  private readonly trackers = {
    ADD_ORGANIZATION_INITIATE: trackerOf('ADD_ORGANIZATION_INITIATE'),
    ADD_LOCATION_INITIATE: trackerOf('ADD_LOCATION_INITIATE'),
  };
  private editor!: UnitEditor;

  connect(place: PlaceInCompany) {
    this.editor = new UnitEditor(place.company);
    return this.edit.connect(place);
  }
  get choices(): UnitChoices {
    return this.editor.choices!;
  }
  /** Returns the props of a selector. They also report to analytics how the selector is used. */
  selectorProps(choice: Choice, { options, selectionCount, onApply }: TrackedSelector) {
    const tracker = this.trackers[choice];
    return {
      options,
      onOpen: () => {
        tracker.trackOpening();
        const isEdit = this.edit.context?.id !== undefined;
        unitAnalytics.openChoice(choice, { isEdit, isChosen: selectionCount > 0 });
      },
      onWrite: (text: string) => tracker.trackText(text, options, selectionCount),
      onCancel: () => tracker.trackEvent('CANCEL', options, selectionCount),
      onApply: (selection: readonly Option[]) => {
        tracker.trackEvent('APPLY', options, selection.length);
        onApply(selection);
      },
    };
  }
}

export const UnitFormDrawer = observer(function UnitFormDrawer() {
  const controller = useController(() => new UnitFormController());
  const { edit } = controller;
  const isNew = edit.context?.id === undefined;
  return (
    <EditDrawerFrame edit={edit} title={isNew ? 'company.unit.add' : 'company.unit.editThis'}>
      {(form) => <Fields controller={controller} form={form} />}
    </EditDrawerFrame>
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
  const parent = withDescendants(parents).find(({ id }) => id === form.parent);
  const allUnits = text('company.units.all');
  const parentOption = (node: Option): Option =>
    node['unit']?.level === 0 ? { ...node, displayName: allUnits } : node;
  const placeOptions = places.map(({ primaryId, locationName }) => ({
    id: primaryId.entityKey,
    displayName: locationName,
  }));
  return (
    <>
      <QelField
        {...edit.field('name')}
        label="company.unit.name"
        required
        error="company.unit.nameMissing"
      />
      <QelField {...edit.field('number')} label="company.unit.number" />
      <div className="company-choice">
        <strong>{text('company.unit.parent')}</strong>
        <QelOptionSelector
          header="company.unit.parent"
          collapsed
          value={parent ? [parentOption(parent)] : []}
          {...controller.selectorProps('ADD_ORGANIZATION_INITIATE', {
            options: parents.map(parentOption),
            selectionCount: parent ? 1 : 0,
            onApply: ([option]) => edit.change({ parent: `${option!.id}` }),
          })}
        />
      </div>
      <DateRangeFields edit={edit} earliestStart={parent?.unit.startDate?.day} />
      {places.length > 0 && (
        <div className="company-choice">
          <strong>{text('company.unit.places')}</strong>
          <QelOptionSelector
            header="company.unit.places"
            multiple
            all
            value={placeOptions.filter(({ id }) => form.places.includes(id))}
            {...controller.selectorProps('ADD_LOCATION_INITIATE', {
              options: placeOptions,
              selectionCount: form.places.length,
              onApply: (chosen) => edit.change({ places: chosen.map(({ id }) => `${id}`) }),
            })}
          />
        </div>
      )}
      <PayFields
        edit={edit}
        rateName="payRateId"
        amountName="customPayRateAmount"
        label={text('company.unit.rate')}
        empty={text('company.unit.noRate')}
        options={payRates.map(({ id, name }) => [id, name])}
      />
    </>
  );
});
