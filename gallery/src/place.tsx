import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { PlaceContext } from '@vandrel/framework/place';
import type { ReactNode } from 'react';

const place = { id: 'GALLERY', company: { caid: 'A1' } as ClientSelectionItem };

/** Provides a page and a company to components that need them. */
export const Place = ({ children }: { children: ReactNode }) => (
  <PlaceContext value={place}>{children}</PlaceContext>
);
