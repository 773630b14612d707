import { signingSite } from '@vandrel/sandbox/signing-page';

export const { signingAddress, signingPages } = signingSite('onboarding', (company, world) =>
  world.book('onboarding', company).signing.documents.flatMap(({ envelope }) => envelope ?? []),
);
