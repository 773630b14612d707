import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.parts.missing': 'No pudimos confirmar que se guardara: {0}. Inténtelo otra vez.',
  'setup.part.industry': 'el sector',
  'setup.part.companyType': 'el tipo de empresa',
  'setup.part.displayName': 'el nombre que se muestra',
  'setup.part.legal': 'el nombre y la dirección legales',
  'setup.part.dba': 'el nombre comercial',
  'setup.part.mail': 'adónde va el correo',
  'setup.part.contact': 'el nuevo contacto principal',
  'setup.part.formerContact': 'el cambio del contacto anterior',
  'setup.part.documents': 'eliminar los documentos anteriores',

  'setup.final.now': 'Esto ya no se puede cambiar aquí. Si hay un error, escríbanos por chat.',
  'setup.final.staff': 'Esto ya no se puede cambiar en el portal.',

  'setup.cleanUp.header': '¿Reemplazar sus documentos?',
  'setup.cleanUp.text':
    'Sus documentos usan los datos que ingresó antes. Si los cambia, los eliminaremos y prepararemos otros nuevos.',
  'setup.cleanUp.change': 'Cambiar los datos',
};
