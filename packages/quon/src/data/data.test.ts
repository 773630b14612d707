import { expect, test } from 'vitest';
import { data, myData } from './data';

const answer = { status: 200, data: { hours: 8 }, meta: { headers: {} } };

test.each([
  [undefined, answer.data, answer],
  [true, answer, answer],
  [false, answer.data, answer.data],
])(
  'Returns the right part of the response if unwrap is %s',
  async (unwrap, expected, expectedOfMyData) => {
    data.setAdapter('test', () => answer);
    const request = data.createRequest({ adapter: 'test', ignore: { unwrap } });
    expect(await data.rest(request)).toEqual(expected);
    expect(await myData.rest(request)).toEqual(expectedOfMyData);
  },
);
