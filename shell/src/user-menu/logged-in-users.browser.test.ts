import { expect, test } from 'vitest';
import { processRow, userRow } from './logged-in-users';

test.each([
  [{ userFirstName: 'Ana', userLastName: 'ruiz', userLoginName: 'aruiz' }, 0, 'ruiz, Ana', 'AR', 'aruiz', 1],
  [{ userLastName: 'Ruiz' }, 4, 'Ruiz', 'R', '', 5],
  [{}, 5, '', '', '', 1],
])('%o stands there as', (user, position, displayName, initials, loginName, avatarColor) => {
  expect(userRow(user, position)).toEqual({ displayName, initials, loginName, avatarColor });
});

test('a process without a name is still told of', () => {
  expect(processRow({ processName: '' })).toEqual({ displayName: 'Vandrel Process Running', initials: 'P' });
});
