import { Fact } from '@vandrel/framework/kit/facts';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';

/** Shows one fact about the company, or a dash if it is unknown. */
export const ProfileFact = ({
  label,
  labelId,
  children,
}: {
  label: Key;
  labelId?: string;
  children: ReactNode;
}) => (
  <Fact label={label} labelId={labelId}>
    {children || '—'}
  </Fact>
);
