import { signingSite } from '@vandrel/sandbox/signing-page';

export const { signingAddress, signingPages } = signingSite(
  'taxes',
  (company, world) => world.book('taxAgencies', company).documents,
);
