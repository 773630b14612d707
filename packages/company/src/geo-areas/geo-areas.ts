/** A country, state or province, as services name it. */
export interface GeoArea {
  id: string;
  /** The value that is sent for an address. */
  value: string;
  /** The English name. */
  name: string;
  abbreviation: string;
  /** Only for countries. */
  isoCode?: string;
  /** Only for states. */
  reportingCode?: string;
}

/** Parses a list such as "New York NY, Ohio OH". */
const geoAreasIn = (list: string): GeoArea[] =>
  list.split(', ').map((entry) => {
    const name = entry.slice(0, -3);
    const abbreviation = entry.slice(-2);
    const value = name.toUpperCase().replaceAll(' ', '_');
    return { id: value, value, name, abbreviation };
  });

export const StateGeoAreaType: readonly GeoArea[] = geoAreasIn(
  'Alabama AL, Alaska AK, Arizona AZ, Arkansas AR, California CA, Colorado CO, Connecticut CT, Delaware DE, District of Columbia DC, ' +
    'Florida FL, Georgia GA, Hawaii HI, Idaho ID, Illinois IL, Indiana IN, Iowa IA, Kansas KS, Kentucky KY, Louisiana LA, Maine ME, ' +
    'Maryland MD, Massachusetts MA, Michigan MI, Minnesota MN, Mississippi MS, Missouri MO, Montana MT, Nebraska NE, Nevada NV, ' +
    'New Hampshire NH, New Jersey NJ, New Mexico NM, New York NY, North Carolina NC, North Dakota ND, Ohio OH, Oklahoma OK, Oregon OR, ' +
    'Pennsylvania PA, Rhode Island RI, South Carolina SC, South Dakota SD, Tennessee TN, Texas TX, Utah UT, Vermont VT, Virginia VA, ' +
    'Washington WA, West Virginia WV, Wisconsin WI, Wyoming WY',
).map((state) => ({ ...state, reportingCode: state.abbreviation }));

const CanadianProvinceType: readonly GeoArea[] = geoAreasIn(
  'Alberta AB, British Columbia BC, Manitoba MB, New Brunswick NB, Newfoundland and Labrador NL, Northwest Territories NT, Nova Scotia NS, ' +
    'Nunavut NU, Ontario ON, Prince Edward Island PE, Quebec QC, Saskatchewan SK, Yukon YT',
);

const regions: Readonly<Record<string, readonly GeoArea[]>> = {
  US: StateGeoAreaType,
  CA: CanadianProvinceType,
};
/**
 * Returns the states or provinces of a country, by its `value`. Only those of the United States and
 * Canada are known.
 */
export const regionsOf = (country: string): readonly GeoArea[] => regions[country] ?? [];

/**
 * Finds an area by its id, name or abbreviation. Services send one or several of these, in any
 * spelling.
 */
export function findGeoArea(areas: readonly GeoArea[], ...sent: unknown[]): GeoArea | undefined {
  const sentTexts = sent.map((value) => `${value ?? ''}`.trim().toUpperCase());
  return areas.find(({ id, name, abbreviation }) => {
    const ownTexts = [id, name.toUpperCase(), abbreviation];
    return ownTexts.some((text) => sentTexts.includes(text));
  });
}

const names = new Intl.DisplayNames('en', { type: 'region' });
export const CountryGeoAreaType: readonly GeoArea[] = (
  'AD AE AF AG AI AL AM AO AQ AR AS AT AU AW AX AZ BA BB BD BE BF BG BH BI BJ BL BM BN BO BQ BR BS BT BV BW BY BZ CA CC CD CF CG CH CI CK CL ' +
  'CM CN CO CR CU CV CW CX CY CZ DE DJ DK DM DO DZ EC EE EG EH ER ES ET FI FJ FK FM FO FR GA GB GD GE GF GG GH GI GL GM GN GP GQ GR GS GT GU ' +
  'GW GY HK HM HN HR HT HU ID IE IL IM IN IO IQ IR IS IT JE JM JO JP KE KG KH KI KM KN KP KR KW KY KZ LA LB LC LI LK LR LS LT LU LV LY MA MC ' +
  'MD ME MF MG MH MK ML MM MN MO MP MQ MR MS MT MU MV MW MX MY MZ NA NC NE NF NG NI NL NO NP NR NU NZ OM PA PE PF PG PH PK PL PM PN PR PS PT ' +
  'PW PY QA RE RO RS RU RW SA SB SC SD SE SG SH SI SJ SK SL SM SN SO SR SS ST SV SX SY SZ TC TD TF TG TH TJ TK TL TM TN TO TR TT TV TW TZ UA ' +
  'UG UM US UY UZ VA VC VE VG VI VN VU WF WS YE YT ZA ZM ZW'
)
  .split(' ')
  .map((code) => ({
    id: code,
    value: code,
    name: names.of(code)!,
    abbreviation: code,
    isoCode: code,
  }));
const longCodes: Readonly<Record<string, string>> = { USA: 'US', CAN: 'CA' };
/** Finds a country by its ISO code. Services send "US" or "USA". */
export function countryOf(code = ''): GeoArea | undefined {
  const sentCode = code.trim().toUpperCase();
  const shortCode = longCodes[sentCode] ?? sentCode;
  return CountryGeoAreaType.find(({ isoCode }) => isoCode === shortCode);
}
