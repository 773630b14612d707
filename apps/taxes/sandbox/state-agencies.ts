import { type GeoArea, StateGeoAreaType } from '@vandrel/company/geo-areas';
import { stateTaxesOf } from '@vandrel/sandbox/state-taxes';

type Texts = Readonly<Record<'en' | 'es', string>>;

/** A state's tax agency, without the data of a company. */
export interface StateAgency {
  agencyId: string;
  agencyName: string;
  state: GeoArea;
  taxType: 'stateIncomeTax' | 'stateUnemployment';
  taxTypeName: string;
  taxpayerIdentificationTypeId: string;
  taxpayerIdName: Texts;
  /**
   * The formats of the company's number. Each contains nine digits, because the company settings
   * require that.
   */
  validFormatMasks: readonly string[];
  turnaroundTime: Texts;
  /** The documents that the agency needs with a signature before the firm may pay it. */
  documents: readonly string[];
  requiresAuthorization: boolean;
  /**
   * True if the agency's forms need the street address of a company that gets its mail at a
   * post-office box.
   */
  needsAddress?: boolean;
  /** True if the agency accepts only paper forms. */
  isOnPaper?: boolean;
  /** Another agency that the state has merged into this one. */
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

/** The differences of single agencies from the usual data. */
const differences: Readonly<Record<string, Partial<StateAgency>>> = {
  'OH-TAX': { agencyName: 'Ohio Department of Taxation' },
  'OH-UI': {
    agencyName: 'Ohio Department of Job and Family Services',
    requiresAuthorization: false,
  },
  'NY-TAX': {
    agencyName: 'New York State Department of Taxation and Finance',
    documents: [powerOfAttorney('New York State'), powerOfAttorney('New York City')],
    merged: {
      agencyId: 'NYC-TAX',
      agencyName: 'New York City Department of Finance',
      taxTypeName: 'New York City Income Tax',
    },
  },
  'NY-UI': {
    agencyName: 'New York State Department of Labor',
    validFormatMasks: ['@-###-######'],
    turnaroundTime: times[1]!,
    needsAddress: true,
  },
  'MA-TAX': { validFormatMasks: ['WTH-########-#'] },
  'PA-UI': { isOnPaper: true },
  // This agency needs no documents, because the firm itself reports for whom it pays.
  'WA-UI': { documents: [] },
};

/**
 * Returns an agency by its id. "OH-TAX" collects the income tax that is withheld in Ohio, "OH-UI"
 * the unemployment tax.
 */
export function stateAgencyById(agencyId: string): StateAgency {
  const [abbreviation, kind] = agencyId.split('-') as [string, keyof typeof kinds];
  const stateIndex = StateGeoAreaType.findIndex((one) => one.abbreviation === abbreviation);
  const state = StateGeoAreaType[stateIndex]!;
  const { office, ...others } = kinds[kind];
  return {
    ...others,
    agencyId,
    agencyName: `${state.name} ${office}`,
    state,
    taxTypeName: stateTaxesOf(state).find(([type]) => type === others.taxType)![1],
    turnaroundTime: times[stateIndex % times.length]!,
    documents: [powerOfAttorney(state.name)],
    requiresAuthorization: true,
    ...differences[agencyId],
  };
}

/**
 * Returns the ids of a state's agencies. States without an income tax have only the one for
 * unemployment tax.
 */
export function agencyIdsIn(state: GeoArea): string[] {
  const taxTypes = stateTaxesOf(state).map(([type]) => type);
  const kindsInState = Object.entries(kinds).filter(([, { taxType }]) =>
    taxTypes.includes(taxType),
  );
  return kindsInState.map(([kind]) => `${state.abbreviation}-${kind}`);
}
