import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.general.industry': 'Sector',
  'setup.general.industryMissing': 'Elija el sector de su empresa.',
  'setup.general.companyType': 'Tipo de empresa',
  'setup.general.companyTypeMissing': 'Elija cómo está registrada su empresa.',
  'setup.general.displayName': 'Nombre que se muestra',
  'setup.general.displayNameMissing': 'Escriba el nombre que se muestra.',
  'setup.general.displayNameHint': 'Así se llama su empresa en pantalla, desde el próximo inicio de sesión.',
};
