import { type CompanyLink, companyLinks } from '@vandrel/company/links';

/** Returns a function that checks whether the record has this status now. Needed if the response to a change was lost. */
export const verificationCheck =
  (verification: CompanyLink['verification'], { id }: CompanyLink, look: () => Promise<readonly CompanyLink[]> = companyLinks.mine) =>
  async (): Promise<boolean> =>
    (await look()).some((link) => link.id === id && link.verification === verification);
