import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { PlaceContext } from '@vandrel/framework/place';
import type { ReactNode } from 'react';

const place = { id: 'GALLERY', company: { caid: 'A1' } as ClientSelectionItem };

/** For what asks where it stands, and for which company. */
export const Place = ({ children }: { children: ReactNode }) => <PlaceContext value={place}>{children}</PlaceContext>;
