import { type Routes, refuse } from '@vandrel/sandbox/area';
import { throwRefusal } from '../messages';
import { changeByAdminsAndStaff, forAdminsAndStaff, unlessRestricted } from '../profile/routes';

const company = '/company-rem/:caid';

export const productRoutes: Routes<'company'> = {
  [`GET ${company}/fundingproducts`]: forAdminsAndStaff(({ book, language }) => ({
    content: book.funding.products(language),
  })),
  [`GET ${company}/fundingaccounts`]: forAdminsAndStaff(
    unlessRestricted(({ book, language }) => ({ content: book.funding.accounts(language) })),
  ),
  [`PUT ${company}/fundingaccounts/:clientBankAccountId/products/:product`]: changeByAdminsAndStaff(
    unlessRestricted((asked) => {
      const { parameters, body, language } = asked;
      const { funding } = asked.book;
      const { clientBankAccountId = '' } = parameters;
      const knownProduct = funding
        .products(language)
        .find(({ product }) => product === parameters['product']);
      if (!knownProduct || !funding.has(clientBankAccountId)) return refuse(404);
      const { isPrimary = false, assignments = [] } = body ?? {};
      const isRead =
        Array.isArray(assignments) &&
        assignments.every((one) => ['ORGANIZATION', 'LOCATION'].includes(one?.kind));
      if (!isRead)
        return refuse(400, {
          reason: '“assignments” is a list of {kind, id}, and “kind” is ORGANIZATION or LOCATION.',
        });
      const refusal = funding.fund(
        clientBankAccountId,
        knownProduct.product,
        isPrimary === true,
        assignments,
      );
      return refusal ? throwRefusal(refusal, asked) : { content: funding.accounts(language) };
    }),
  ),
};
