import type { UsState } from '@vandrel/sandbox/companies';
import type { Company } from '@vandrel/sandbox/world';
import { deburr } from 'es-toolkit';
import { postalAddressTypes } from '../../src/codes/codes';
import type { NewAddress } from '../../src/records/records';

export interface Town {
  city: string;
  /** The abbreviation, such as "KY". */
  state: string;
  county: string;
}
/** Some well-known towns by their postal codes. */
const towns: Readonly<Record<string, Town>> = Object.fromEntries(
  (
    '43215 Columbus OH Franklin, 43004 Blacklick OH Franklin, 45202 Cincinnati OH Hamilton, 44113 Cleveland OH Cuyahoga, ' +
    '40202 Louisville KY Jefferson, 40507 Lexington KY Fayette, 42101 Bowling_Green KY Warren, 41011 Covington KY Kenton, ' +
    '17101 Harrisburg PA Dauphin, 15222 Pittsburgh PA Allegheny, 19103 Philadelphia PA Philadelphia, 16501 Erie PA Erie, ' +
    '80401 Golden CO Jefferson, 80202 Denver CO Denver, 80903 Colorado_Springs CO El_Paso, ' +
    '98402 Tacoma WA Pierce, 98101 Seattle WA King, 97205 Portland OR Multnomah, 97401 Eugene OR Lane, ' +
    '46204 Indianapolis IN Marion, 47708 Evansville IN Vanderburgh, 37203 Nashville TN Davidson, 10001 New_York NY New_York, ' +
    '14604 Rochester NY Monroe, 07102 Newark NJ Essex, 63101 St._Louis MO St._Louis, 60601 Chicago IL Cook, 94103 San_Francisco CA San_Francisco'
  )
    .split(', ')
    .map((row) => {
      const [code = '', city = '', state = '', county = ''] = row
        .split(' ')
        .map((part) => part.replaceAll('_', ' '));
      return [code, { city, state, county }];
    }),
);
export const townOf = (postalCode = ''): Town | undefined => towns[postalCode.slice(0, 5)];

const plain = (text: string) =>
  deburr(text)
    .toLowerCase()
    .replace(/[^a-z]/g, '');
export const isSameTown = (one: string, other: string) => plain(one) === plain(other);

const codes: Readonly<Record<UsState, string>> = {
  OHIO: '43215',
  WASHINGTON: '98402',
  KENTUCKY: '40202',
  PENNSYLVANIA: '17101',
  COLORADO: '80401',
};
const streets = ['Bank Street', 'Main Street', 'Harbor Road', 'Canal Street', 'Market Square'];

/**
 * Returns an address for a company. Each number gives another one, in turn through the company's
 * states.
 */
export function sampleAddressOf({ states }: Company, at: number): NewAddress {
  const state = states[at % states.length]!;
  const postalCode = codes[state];
  const address1 = `${27 + at * 14} ${streets[at % streets.length]}`;
  return {
    postalAddressType: postalAddressTypes.street,
    address1,
    city: townOf(postalCode)!.city,
    state,
    postalCode,
    country: 'US',
  };
}
