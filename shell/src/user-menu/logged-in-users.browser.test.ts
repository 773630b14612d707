import { expect, test } from 'vitest';
import { processRow, userRow } from './logged-in-users';

test.each([
  [
    { userFirstName: 'Ana', userLastName: 'ruiz', userLoginName: 'aruiz' },
    0,
    'ruiz, Ana',
    'AR',
    'aruiz',
    1,
  ],
  [{ userLastName: 'Ruiz' }, 4, 'Ruiz', 'R', '', 5],
  [{}, 5, '', '', '', 1],
])(
  'A signed-in colleague with %o is listed with name, initials and username',
  (user, position, displayName, initials, loginName, avatarColor) => {
    expect(userRow(user, position)).toEqual({ displayName, initials, loginName, avatarColor });
  },
);

test('A background process without a name is still listed', () => {
  expect(processRow({ processName: '' })).toEqual({
    displayName: 'Vandrel Process Running',
    initials: 'P',
  });
});
