import type { Key } from './en';

export const es: Record<Key, string> = {
  portal: 'Portal de empleo',
  'portal.text': 'Cómo se presenta su empresa a los candidatos: nombre, logotipo, foto y color.',
  'portal.customize': 'Personalizar el portal de empleo',
  'portal.customizeShort': 'Personalizar',
  'portal.setUp': 'Configurar',
  'portal.setUpText':
    'Esta página muestra todos sus empleos abiertos. Agregue su logotipo y su color para que los candidatos reconozcan su empresa.',
  'portal.readyText': 'Esta página muestra todos sus empleos abiertos.',
  'portal.open': 'Abrir el portal de empleo',
  'portal.saved': 'El portal de empleo se guardó.',
  'portal.unsaved':
    'Se perderá lo que ha cambiado en los textos, la dirección o el color del portal de empleo. Las imágenes ya están guardadas.',

  'portal.companyName': 'Nombre de la empresa',
  'portal.companyNameMissing': 'Escriba el nombre de la empresa.',
  'portal.description': 'Sobre la empresa',
  'portal.urlName': 'Dirección de la página',
  'portal.urlNameWrong':
    'Use de 3 a 60 letras minúsculas (de la a a la z), números y guiones sueltos entre ellos.',
  'portal.address': 'Los candidatos encuentran sus empleos en {0}',
  'portal.moved': 'Cuando guarde, los enlaces a la dirección anterior dejarán de funcionar.',
  'portal.color': 'Color',
  'portal.colorText': 'Como #0a7d5b. Si lo deja vacío, la página es gris.',
  'portal.colorWrong': 'Escriba el color como #0a7d5b.',
  'portal.colorChoose': 'Elegir el color',

  'portal.image.LOGO': 'Logotipo',
  'portal.image.PHOTO': 'Foto',
  'portal.image.LOGO.none': 'Aún no hay logotipo. Los candidatos ven el nombre de la empresa.',
  'portal.image.PHOTO.none': 'Aún no hay foto. Puede ser de su tienda o de su equipo.',
  'portal.image.LOGO.upload': 'Subir un logotipo',
  'portal.image.PHOTO.upload': 'Subir una foto',
  'portal.image.LOGO.update': 'Cambiar el logotipo',
  'portal.image.PHOTO.update': 'Cambiar la foto',
  'portal.image.LOGO.remove': 'Quitar el logotipo',
  'portal.image.PHOTO.remove': 'Quitar la foto',
  'portal.image.LOGO.removeHeader': '¿Quitar el logotipo?',
  'portal.image.PHOTO.removeHeader': '¿Quitar la foto?',
  'portal.image.removeText':
    'Los candidatos ya no la verán. Para volver a ponerla, necesitará el archivo.',
  'portal.image.limits': 'PNG o JPEG, hasta {0} MB. Los candidatos la ven en cuanto se sube.',
  'portal.image.upload': 'Subir',
  'portal.image.uploaded': 'Los candidatos ya ven la nueva imagen.',
  'portal.image.unsaved': 'Tendrá que elegir la imagen de nuevo.',
};
