import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.general.industry': 'Sector',
  'setup.general.industryMissing': 'Elija un sector.',
  'setup.general.companyType': 'Tipo de empresa',
  'setup.general.companyTypeMissing': 'Elija un tipo de empresa.',
  'setup.general.companyTypeHint': 'Como está registrada su empresa.',
  'setup.general.displayName': 'Nombre que se muestra',
  'setup.general.displayNameMissing': 'Escriba el nombre que se muestra.',
  'setup.general.displayNameHint':
    'Este nombre aparece en pantalla desde su próximo inicio de sesión.',
};
