import { Fact } from '@vandrel/framework/kit/facts';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';

/** What is known of a company. Where that is nothing, it says so. */
export const ProfileFact = ({ label, labelId, children }: { label: Key; labelId?: string; children: ReactNode }) => (
  <Fact label={label} labelId={labelId}>
    {children || '—'}
  </Fact>
);
