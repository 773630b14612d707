import { createContext, useContext } from 'react';
import type { AddressImport } from './address-import';

export const ImportContext = createContext<AddressImport | undefined>(undefined);
/** For the views of the import. */
export const useAddressImport = (): AddressImport => useContext(ImportContext)!;
