import { forUser, refuse } from '@vandrel/sandbox/area';
import { userIdOf } from '../schedules/usual';

/**
 * The older service for time off, which some companies still use. Employees only see their own
 * balances.
 */
export const olderTimeOffService = forUser(({ world, user, companies, parameters, language }) => {
  for (const company of companies) {
    const book = world.book('time', company);
    const person = book.personOf(user.guid);
    if (!person || `${userIdOf(person)}` !== parameters['erid']) continue;
    const accounts = book.timeOff
      .typesOf(person, book.today)
      .filter((type) => book.timeOff.accrualOn(person, type, book.today) !== 'unlimited')
      .map((type, index) => ({
        displayName: type.name[language],
        balance: { amount: book.timeOff.balance(person, type, book.today), unit: 'seconds' },
        policies: { isVisible: !type.isBalanceHidden, displayRank: index, canMakeRequests: false },
      }));
    return { accounts, globalPolicies: {}, _links: {} };
  }
  return refuse(403);
});
