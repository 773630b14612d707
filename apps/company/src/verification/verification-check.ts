import { type CompanyLink, companyLinks } from '@vandrel/company/links';

/**
 * True if the user's own record has this status now. Needed if the response to a change was lost.
 */
export async function hasVerification(
  { id }: CompanyLink,
  verification: CompanyLink['verification'],
): Promise<boolean> {
  const links = await companyLinks.mine();
  return links.some((link) => link.id === id && link.verification === verification);
}
