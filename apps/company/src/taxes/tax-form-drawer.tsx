import './taxes.css';
import type { ClientTax, TaxGeoArea, TaxInfoGroup } from '@vandrel/company/taxes';
import { taxService } from '@vandrel/company/taxes';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { isRefusal } from '@vandrel/framework/errors';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField, QelRadios } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { isEmptyObject, isEqual, mapKeys } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';
import {
  asSentByService,
  loadStateTaxDetails,
  type TaxPart,
  taxesOf,
  visibleTaxes,
} from './state-taxes';
import type { StateTaxesDrawerContext } from './state-taxes-controller';
import {
  fieldNameOf,
  fieldsOf,
  formOf,
  isAsked,
  readFigure,
  schedulesOf,
  type TaxField,
  type TaxFieldType,
  type TaxForm,
  withChanges,
} from './tax-fields';

export interface TaxFormDrawerContext extends Pick<StateTaxesDrawerContext, 'timing'> {
  state: TaxGeoArea;
  part: TaxPart;
}

class TaxFormController {
  readonly edit: EditDrawer<TaxForm, TaxFormDrawerContext>;
  taxes: readonly ClientTax[] = [];
  /** The taxes as they were last loaded. They are saved as a whole. */
  private group: TaxInfoGroup = {};

  constructor() {
    const read = (context: TaxFormDrawerContext) => this.read(context);
    this.edit = new EditDrawer<TaxForm, TaxFormDrawerContext>({
      open: read,
      loadCurrent: read,
      save: (form, context) => this.save(form, context),
      toast: 'company.taxes.saved',
    });
  }
  connect(place: Place) {
    return this.edit.connect(place);
  }

  private async save(form: TaxForm, context: TaxFormDrawerContext): Promise<void> {
    context.timing?.save();
    const taxInfoGroup = asSentByService(withChanges(this.group, form));
    await taxService
      .saveClientTaxes({ caid: this.edit.company.caid }, { taxInfoGroup })
      .catch(async (error) => {
        // If the stored taxes match the form, the save has worked, and only its response was lost
        // or empty.
        if (isRefusal(error)) throw error;
        const stored = await this.read(context).catch(() => undefined);
        if (!isEqual(stored, form)) throw error;
      });
    context.timing?.saved();
  }
  private async read({ state, part }: TaxFormDrawerContext): Promise<TaxForm> {
    this.group = await loadStateTaxDetails(this.edit.company, state);
    this.taxes = visibleTaxes(taxesOf(this.group, part));
    return formOf(this.taxes);
  }
}

export const TaxFormDrawer = observer(function TaxFormDrawer() {
  const text = useText<Key>();
  const controller = useController(() => new TaxFormController());
  const { edit } = controller;
  return (
    <EditDrawerFrame
      edit={edit}
      title={text('company.taxes.editIn', edit.context?.state.name ?? '')}
    >
      {(form) =>
        controller.taxes.map((tax) => <Tax key={tax.taxId} edit={edit} form={form} tax={tax} />)
      }
    </EditDrawerFrame>
  );
});

interface TaxProps {
  edit: EditDrawer<TaxForm, TaxFormDrawerContext>;
  form: TaxForm;
  tax: ClientTax;
}

const Tax = ({ edit, form, tax }: TaxProps) => (
  <fieldset className="company-tax">
    <legend>{tax.taxName}</legend>
    {fieldsOf(tax).map((field) => (
      <AnswerField key={field.label} edit={edit} form={form} tax={tax} field={field} />
    ))}
  </fieldset>
);

interface ControlProps {
  name: string;
  label: string;
  value: any;
  onChange(value: any): void;
}

const maxTextLength = 200;
const yesNo = [
  ['yes', 'qel.core.label.yes'],
  ['no', 'qel.core.label.no'],
] as const;

const figure = (control: ControlProps) => (
  <QelFigureField {...control} read={readFigure} error="company.tax.figureWrong" />
);

const controls: Readonly<
  Record<TaxFieldType, (control: ControlProps, tax: ClientTax) => ReactNode>
> = {
  id: (control) => <QelField {...control} />,
  text: (control) => (
    <QelField {...control}>{(input) => <input {...input} maxLength={maxTextLength} />}</QelField>
  ),
  figure,
  percent: ({ onChange, ...control }) =>
    figure({ ...control, onChange: (typed) => onChange(typed.replace('%', '')) }),
  schedule: (control, tax) => {
    const schedules = schedulesOf(tax);
    const storedId = tax.depositFilingRequirement?.filingSchedule?.id;
    // An existing filing schedule can be changed, but not removed.
    const hasOne = schedules.some(({ id }) => id === storedId);
    return (
      <QelField
        {...control}
        empty={hasOne ? undefined : 'company.tax.schedule.none'}
        options={schedules.map(({ id, name }) => [id, name])}
      />
    );
  },
  yesNo: ({ value, onChange, ...control }) => (
    <QelRadios
      {...control}
      className="company-tax-answer"
      options={yesNo}
      value={value ? 'yes' : 'no'}
      onChange={(one) => onChange(one === 'yes')}
    />
  ),
  check: (control) => <QelCheck {...control} />,
};

function AnswerField({
  edit,
  form,
  tax,
  field: { label, edit: question },
}: TaxProps & { field: TaxField }) {
  if (!question || !isAsked(question, tax, form)) return null;
  const { control, path, alsoSets } = question;
  const { onChange, ...field } = edit.field(fieldNameOf(tax, path));
  const change = (value: string | boolean) => {
    onChange(value);
    const otherValues = mapKeys(alsoSets?.(value, tax) ?? {}, (_, otherPath) =>
      fieldNameOf(tax, otherPath),
    );
    if (!isEmptyObject(otherValues)) edit.change(otherValues);
  };
  return controls[control]({ ...field, label: question.label ?? label, onChange: change }, tax);
}
