import { createContext, useContext } from 'react';
import type { AddressImport } from './address-import';

export const ImportContext = createContext<AddressImport | undefined>(undefined);
export const useAddressImport = (): AddressImport => useContext(ImportContext)!;
