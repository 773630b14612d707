import { type GeoArea, StateGeoAreaType } from '@vandrel/company/geo-areas';
import { stateTaxesOf } from '@vandrel/sandbox/state-taxes';

type Texts = Readonly<Record<'en' | 'es', string>>;

/** A state’s agency, as every company finds it. */
export interface StateAgency {
  agencyId: string;
  agencyName: string;
  state: GeoArea;
  taxType: 'stateIncomeTax' | 'stateUnemployment';
  taxTypeName: string;
  taxpayerIdentificationTypeId: string;
  taxpayerIdName: Texts;
  /** Nine of their signs are digits, as company settings want them. */
  validFormatMasks: readonly string[];
  turnaroundTime: Texts;
  /** What it wants signed before the firm may pay it, each by itself. */
  documents: readonly string[];
  requiresAuthorization: boolean;
  /** Its forms ask where the company is, while the company’s post goes to a box. */
  needsAddress?: boolean;
  /** It wants its forms on paper. */
  isOnPaper?: boolean;
  /** The state has joined it to this one. */
  merged?: Pick<StateAgency, 'agencyId' | 'agencyName' | 'taxTypeName'>;
}

const kinds = {
  TAX: {
    office: 'Department of Revenue',
    taxType: 'stateIncomeTax',
    taxpayerIdentificationTypeId: 'WITHHOLDING',
    taxpayerIdName: { en: 'withholding account number', es: 'número de cuenta de retenciones' },
    validFormatMasks: ['##-#######', '#########'],
  },
  UI: {
    office: 'Department of Labor',
    taxType: 'stateUnemployment',
    taxpayerIdentificationTypeId: 'UNEMPLOYMENT',
    taxpayerIdName: { en: 'employer account number', es: 'número de cuenta de empleador' },
    validFormatMasks: ['###-######', '#########'],
  },
} as const;
export const atOnce: Texts = { en: 'Less than a day', es: 'Menos de un día' };
const times: readonly Texts[] = [
  { en: '2 to 4 weeks', es: 'de 2 a 4 semanas' },
  { en: '5 to 10 business days', es: 'de 5 a 10 días hábiles' },
  atOnce,
];
const powerOfAttorney = (of: string) => `${of} Power of Attorney`;

/** What is special about some of them. */
const special: Readonly<Record<string, Partial<StateAgency>>> = {
  'OH-TAX': { agencyName: 'Ohio Department of Taxation' },
  'OH-UI': { agencyName: 'Ohio Department of Job and Family Services', requiresAuthorization: false },
  'NY-TAX': {
    agencyName: 'New York State Department of Taxation and Finance',
    documents: [powerOfAttorney('New York State'), powerOfAttorney('New York City')],
    merged: { agencyId: 'NYC-TAX', agencyName: 'New York City Department of Finance', taxTypeName: 'New York City Income Tax' },
  },
  'NY-UI': {
    agencyName: 'New York State Department of Labor',
    validFormatMasks: ['@-###-######'],
    turnaroundTime: times[1]!,
    needsAddress: true,
  },
  'MA-TAX': { validFormatMasks: ['WTH-########-#'] },
  'PA-UI': { isOnPaper: true },
  // It knows who pays for whom from the firm itself.
  'WA-UI': { documents: [] },
};

/** "OH-TAX" takes what is withheld of pay in Ohio, "OH-UI" its unemployment tax. */
export function stateAgencyById(agencyId: string): StateAgency {
  const [abbreviation, kind] = agencyId.split('-') as [string, keyof typeof kinds];
  const at = StateGeoAreaType.findIndex((one) => one.abbreviation === abbreviation);
  const state = StateGeoAreaType[at]!;
  const { office, ...others } = kinds[kind];
  return {
    ...others,
    agencyId,
    agencyName: `${state.name} ${office}`,
    state,
    taxTypeName: stateTaxesOf(state).find(([type]) => type === others.taxType)![1],
    turnaroundTime: times[at % times.length]!,
    documents: [powerOfAttorney(state.name)],
    requiresAuthorization: true,
    ...special[agencyId],
  };
}

/** Where nothing is withheld for the state, the other one is all there is. */
export const agencyIdsIn = (state: GeoArea): string[] =>
  Object.entries(kinds).flatMap(([kind, { taxType }]) =>
    stateTaxesOf(state).some(([type]) => type === taxType) ? [`${state.abbreviation}-${kind}`] : [],
  );
