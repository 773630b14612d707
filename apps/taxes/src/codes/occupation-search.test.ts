import { expect, test } from 'vitest';
import { occupationOf, searchOccupations } from './occupation-search';

const occupation = (code: string, name: string, alterName: string, description?: string) => ({
  code,
  formattedCode: `${code.slice(0, 2)}-${code.slice(2)}`,
  name,
  description,
  occupationSynonyms: [{ alterName }],
});
const occupations = [
  occupation('513092', 'Food Batchmakers', 'Bread Dough Mixer'),
  occupation('513011', 'Bakers', 'Bread Maker', 'Make bread, rolls and pies.'),
  occupation('352014', 'Cooks, Restaurant', 'Line Cook'),
  occupation('111021', 'General Managers', 'Bakery Manager', 'See 51-3092 for those who bake.'),
];

test.each([
  ['', ['513092', '513011', '352014', '111021']],
  ['   ', ['111021', '352014', '513011', '513092']],
  ['51-3092', ['513092', '111021']],
  ['513092', ['513092']],
  ['MAKER  bread', ['513011', '513092']],
  ['bread maker', ['513011', '513092']],
  ['mixer bread', ['513092']],
  ['Línea', []],
  ['línE', ['352014']],
  ['51-30', ['111021', '513011', '513092']],
  ['astronaut', []],
])('Searching the occupations for "%s" finds %j', (query, codes) => {
  expect(searchOccupations(occupations, query).map(({ code }) => code)).toEqual(codes);
});

test.each([
  ['51-3011', { code: '513011', name: 'Bakers' }],
  [' 513011 ', { code: '513011', name: 'Bakers' }],
  ['51–3011', { code: '513011', name: 'Bakers' }],
  ['51-3099', { code: '513099', formattedCode: '51-3099', name: '' }],
  ['51-301', undefined],
  ['Bakers', undefined],
])('The typed occupation code "%s" is read as %j', (typed, expected) => {
  const found = occupationOf(typed, occupations);
  if (expected) expect(found).toMatchObject(expected);
  else expect(found).toBeUndefined();
});
