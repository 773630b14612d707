import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.parts.missing': 'Todavía no está todo guardado. Falta: {0}. Presione «Continuar» otra vez: solo se envía eso.',
  'setup.part.industry': 'el sector',
  'setup.part.companyType': 'el tipo de empresa',
  'setup.part.displayName': 'el nombre que se muestra',
  'setup.part.legal': 'el nombre y la dirección legales',
  'setup.part.dba': 'el nombre comercial',
  'setup.part.mail': 'adónde va el correo',
  'setup.part.contact': 'el nuevo contacto principal',
  'setup.part.formerContact': 'el cambio del anterior',
  'setup.part.documents': 'desechar los documentos anteriores',

  'setup.cleanUp.header': '¿Crear de nuevo sus documentos?',
  'setup.cleanUp.text':
    'Sus documentos se crearon con lo que nos dijo antes. Si lo cambia, se desechan y se crean otra vez con lo que escriba ahora.',
  'setup.cleanUp.change': 'Cambiarlo',
};
