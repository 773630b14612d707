import { expect, test } from 'vitest';
import { processRow, userRow } from './logged-in-users';

test.each([
  [
    { userFirstName: 'Ana', userLastName: 'ruiz', userLoginName: 'aruiz' },
    0,
    { displayName: 'ruiz, Ana', initials: 'AR', loginName: 'aruiz', avatarColor: 1 },
  ],
  [
    { userLastName: 'Ruiz' },
    4,
    { displayName: 'Ruiz', initials: 'R', loginName: '', avatarColor: 5 },
  ],
  [{}, 5, { displayName: '', initials: '', loginName: '', avatarColor: 1 }],
])(
  'A signed-in colleague with %o at index %i is listed with name, initials and username',
  (user, index, row) => {
    expect(userRow(user, index)).toEqual(row);
  },
);

test('A background process without a name is still listed', () => {
  expect(processRow({ processName: '' })).toEqual({
    displayName: 'Vandrel Process Running',
    initials: 'P',
  });
});
