import { expect, test } from 'vitest';
import { data, myData } from './data';

const answer = { status: 200, data: { hours: 8 }, meta: { headers: {} } };

test.each([
  { unwrap: undefined, expected: answer.data, expectedOfMyData: answer },
  { unwrap: true, expected: answer, expectedOfMyData: answer },
  { unwrap: false, expected: answer.data, expectedOfMyData: answer.data },
])(
  'Returns the right part of the response if unwrap is $unwrap',
  async ({ unwrap, expected, expectedOfMyData }) => {
    data.setAdapter('test', () => answer);
    const request = data.createRequest({ adapter: 'test', ignore: { unwrap } });
    expect(await data.rest(request)).toEqual(expected);
    expect(await myData.rest(request)).toEqual(expectedOfMyData);
  },
);
