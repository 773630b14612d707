import { type CompanyLink, companyLinks } from '@vandrel/company/links';

/** Whether a record stands so by now, in case only the answer to a change was lost. */
export const verificationCheck =
  (verification: CompanyLink['verification'], { id }: CompanyLink, look: () => Promise<readonly CompanyLink[]> = companyLinks.mine) =>
  async (): Promise<boolean> =>
    (await look()).some((link) => link.id === id && link.verification === verification);
