import { forUser, refuse } from '@vandrel/sandbox/area';
import { userIdOf } from './schedule';
import { timeOffTypes } from './time-off-ledger';

/** The service of companies that have stayed with the one before. People see their own only. */
export const olderTimeOff = forUser(({ world, user, companies, parameters, language }) => {
  for (const company of companies) {
    const book = world.book('time', company);
    const person = book.personOf(user.guid);
    if (!person || `${userIdOf(person)}` !== parameters['erid']) continue;
    const accounts = timeOffTypes
      .filter(({ earned }) => earned)
      .map((type, at) => ({
        displayName: type.name[language],
        balance: { amount: book.timeOff.ledger(person, type, book.today, false).at(-1)!.balance, unit: 'seconds' },
        policies: { isVisible: !type.isBalanceHidden, displayRank: at, canMakeRequests: false },
      }));
    return { accounts, globalPolicies: {}, _links: {} };
  }
  return refuse(403);
});
