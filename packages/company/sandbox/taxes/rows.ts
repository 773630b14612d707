import { type GeoArea, StateGeoAreaType } from '../../src/geo-areas/geo-areas';
import type { AvailableLocalTax } from '../../src/taxes/taxes';

export interface LocalTax extends Omit<AvailableLocalTax, 'regIds'> {
  taxId: string;
}

export const stateBy = (value: string): GeoArea | undefined =>
  StateGeoAreaType.find((state) => state.value === value || state.abbreviation === value);

/**
 * Local taxes. A tax without a town is valid in the whole county, and one without a county and town
 * in the whole state.
 */
const wellKnown: readonly (readonly [state: string, county: string, town: string, name: string])[] =
  [
    ['OH', 'Franklin', 'Columbus', 'Columbus City Tax'],
    ['OH', 'Hamilton', 'Cincinnati', 'Cincinnati City Tax'],
    ['OH', 'Cuyahoga', 'Cleveland', 'Cleveland City Tax'],
    ['OH', 'Franklin', 'Columbus City Schools', 'Columbus School District'],
    ['KY', 'Jefferson', 'Louisville', 'Louisville Occupational Tax'],
    ['KY', 'Fayette', 'Lexington', 'Lexington Occupational Tax'],
    ['KY', 'Kenton', '', 'Kenton County Occupational Tax'],
    ['KY', 'Warren', 'Bowling Green', 'Bowling Green Occupational Tax'],
    ['PA', 'Allegheny', 'Pittsburgh', 'Pittsburgh City'],
    ['PA', 'Philadelphia', 'Philadelphia', 'Philadelphia City'],
    ['PA', 'Dauphin', 'Harrisburg', 'Harrisburg Earned Income Tax'],
    ['PA', 'Erie', '', 'Erie Township'],
    ['PA', '', '', 'Local Services Tax'],
    ['CO', '', 'Denver', 'Denver Occupational Privilege Tax'],
    ['CO', '', 'Aurora', 'Aurora Occupational Privilege Tax'],
    ['IN', 'Marion', '', 'Marion County Tax'],
    ['IN', 'Vanderburgh', '', 'Vanderburgh County Tax'],
    ['MO', '', 'St. Louis', 'St. Louis Payroll Tax'],
    ['NJ', 'Essex', 'Newark', 'Newark Payroll Tax'],
    ['NY', '', '', 'Metropolitan Commuter Tax'],
    ['OR', 'Lane', '', 'Lane Transit District Tax'],
    ['OR', 'Multnomah', '', 'Multnomah County Preschool Tax'],
  ];
/** Pennsylvania has so many local taxes that users have to search. */
const counties = 'Adams,Berks,Butler,Chester,Lehigh,Mercer'.split(',');
const townships =
  'Ash,Birch,Cedar,Dover,Eden,Fairview,Grant,Hanover,Jackson,Liberty,Marion,Newton,Oakland,Penn,Salem,Union'.split(
    ',',
  );
const ofTownships = counties.flatMap((county) =>
  townships.map((name) => {
    const township = `${name} Township`;
    return ['PA', county, township, `${township} Earned Income Tax`] as const;
  }),
);

export const localTaxes: readonly LocalTax[] = [...wellKnown, ...ofTownships].map(
  ([state, countyName, jurisdictionName, taxName], index) => ({
    taxId: `${state}-L${index + 1}`,
    regulationJurisdiction: {
      stateName: stateBy(state)!.name,
      ...(countyName && { countyName }),
      ...(jurisdictionName && { jurisdictionName }),
      taxName,
    },
  }),
);
