import { EditForm } from '@vandrel/framework/edit-form';
import { objection } from '@vandrel/framework/errors';
import { list } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import { typedFigure } from '@vandrel/framework/money';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { mapValues, omit, pickBy } from 'es-toolkit';
import { hidesPay, hidesTaxIds } from '../../shared/pay-figures';
import type { PlanCompany } from '../../shared/records';
import { ask, can } from '../../shared/remote';
import { asListColumns, type TypedColumns } from '../../shared/typed-columns';
import {
  type Filing,
  type Form8955,
  type Form8955Field,
  type Form8955Person,
  filingRels,
  form8955Fields,
} from '../records';
import { loadFilings } from './filings';
import type { Key } from './texts/en';

export type Form8955Values = Record<Form8955Field, string>;

const emptyValues = Object.fromEntries(form8955Fields.map((name) => [name, ''])) as Form8955Values;
/** Returns the fields as texts. Some services send numbers. */
export const valuesOf = ({ fields }: Partial<Form8955>): Form8955Values =>
  mapValues({ ...emptyValues, extension: 'NONE', ...fields }, (value) => `${value}`);

/** True if the field applies. Some fields depend on another answer. */
export const fieldApplies = (
  name: Form8955Field,
  { extension, isAdministratorSponsor }: Form8955Values,
): boolean => {
  if (name === 'specialExtension') return extension === 'SPECIAL';
  return !name.startsWith('administrator') || isAdministratorSponsor !== 'Y';
};
const sentValues = (values: Form8955Values): Form8955Values =>
  mapValues(values, (value, name) => (fieldApplies(name, values) ? value.trim() : ''));

const personColumns = {
  ssn: { text: 'form8955.person.ssn', type: 'textCell' },
  entryCode: {
    text: 'form8955.person.entryCode',
    type: 'textCell',
    sort: 'asc',
    texts: {
      A: 'form8955.entry.A',
      B: 'form8955.entry.B',
      C: 'form8955.entry.C',
      D: 'form8955.entry.D',
    } satisfies Record<string, Key>,
  },
  vestedAmount: { text: 'form8955.person.vestedAmount', type: 'currencyCell', sort: 'desc' },
} as const satisfies TypedColumns<Form8955Person>;

/** Returns the columns without tax numbers and amounts that the user may not see. */
export function columnsOf(filing: Filing) {
  const hidden: ('ssn' | 'vestedAmount')[] = [];
  if (hidesTaxIds(filing)) hidden.push('ssn');
  if (hidesPay(filing)) hidden.push('vestedAmount');
  return omit(personColumns, hidden);
}

interface OpenedForm8955 {
  filing: Filing;
  record: Form8955;
}

/** Loads the form about employees who left with a right to a later pension. */
export class Form8955Loader {
  /** Null if the company has no such form. */
  readonly load = new Load(() => this.open());

  constructor(
    private readonly company: PlanCompany,
    private readonly ffhId: number | undefined,
  ) {
    observed(this);
  }

  connect() {
    return this.load.start();
  }

  private async open(): Promise<OpenedForm8955 | null> {
    const filings = await loadFilings(this.company);
    const filing = filings.find(({ ffhId }) => ffhId === this.ffhId) ?? filings[0];
    if (!filing || !can(filing, filingRels.form8955)) return null;
    return { filing, record: await loadForm(filing) };
  }
}

const loadForm = (filing: Filing) => ask.record<Form8955>(filing, filingRels.form8955);
async function saveForm(filing: Filing, body: Partial<Form8955>): Promise<Form8955> {
  const saved = await ask.maybe<Form8955>(filing, filingRels.saveForm8955, {
    method: 'PATCH',
    body,
  });
  return saved ?? loadForm(filing);
}

/** Loads the current form before a change. Rejects if it was filed in the meantime. */
async function loadUnfiledForm(filing: Filing): Promise<Form8955> {
  const form = await loadForm(filing);
  if (form.status === 'FILED') throw objection('form5500.filedMeanwhile');
  return form;
}

export const fieldsForm = (filing: Filing, record: Form8955) =>
  new EditForm<Form8955Values, Form8955>({
    start: valuesOf(record),
    loadCurrent: async () => valuesOf(await loadUnfiledForm(filing)),
    save: (values) => saveForm(filing, { fields: sentValues(values) }),
    toast: 'form8955.saved',
    about: 'Form 8955-SSA',
  });

export const peopleList = (filing: Filing, { people }: Form8955) => {
  // The first list was already loaded with the form.
  let loadedWithForm: Form8955Person[] | undefined = people;
  return list<Form8955Person>()({
    key: ({ id }) => id,
    subject: () => filing.ffhId,
    load: async () => {
      const latest = loadedWithForm ?? (await loadForm(filing)).people;
      loadedWithForm = undefined;
      return latest ?? [];
    },
    columns: {
      name: { text: 'form8955.person.name', sort: 'asc', search: true },
      ...asListColumns(columnsOf(filing)),
    },
    sortedBy: 'name',
    size: 25,
  });
};

export interface PersonValues {
  name: string;
  ssn: string;
  entryCode: string;
  vestedAmount: string;
}
const personValuesOf = (person: Form8955Person | undefined): PersonValues => ({
  name: person?.name ?? '',
  ssn: '',
  entryCode: person?.entryCode ?? '',
  vestedAmount: person?.vestedAmount?.toString() ?? '',
});
/**
 * Returns the form for one person. For an existing person, the tax number field is empty, as only
 * the last digits are known. If it stays empty, the number doesn't change.
 */
export const personForm = (
  filing: Filing,
  person: Form8955Person | undefined,
  onSaved: () => void,
) => {
  const id = person?.id ?? Tracker.generateUUID();
  /** The person as last loaded from the service. */
  let latest = person;
  return new EditForm<PersonValues>({
    start: personValuesOf(person),
    loadCurrent: async () => {
      const { people } = await loadUnfiledForm(filing);
      latest = person && people?.find((one) => one.id === id);
      return latest && personValuesOf(latest);
    },
    save: async (values) => {
      const savedValues = personValuesOf(latest);
      const { vestedAmount, ...texts } = pickBy(
        values,
        (value, name) => value !== savedValues[name],
      );
      // An empty amount is sent as 0. If it were left out, the old amount would stay.
      const amount =
        vestedAmount === undefined ? {} : { vestedAmount: Number(typedFigure(vestedAmount) ?? 0) };
      await saveForm(filing, {
        people: [{ id, ...mapValues(texts, (text) => text?.trim()), ...amount }],
      });
      onSaved();
    },
    about: person?.name,
  });
};
