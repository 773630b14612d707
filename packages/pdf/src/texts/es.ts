import type { Key } from './en';

export const es: Record<Key, string> = {
  'pdf.download': 'Descargar',
  'pdf.downloading': 'Descargando…',
  'pdf.zoomIn': 'Ampliar',
  'pdf.zoomOut': 'Reducir',
  'pdf.zoom': '{0}%',
  'pdf.closeUp': 'Agrandar la página',
  'pdf.wholePage': 'Mostrar toda la página',
  'pdf.page': '{0}, página {1} de {2}',
  'pdf.unsupported': 'Este tipo de archivo no se puede mostrar aquí',
  'pdf.unsupportedText': 'Descárguelo para abrirlo en su dispositivo.',
  'pdf.damaged': 'Este archivo está dañado',
  'pdf.damagedText':
    'No podemos mostrar sus páginas. Descárguelo para intentar abrirlo con otro programa.',
  'pdf.protected': 'Este archivo está protegido con contraseña',
  'pdf.protectedText': 'Descárguelo e ingrese la contraseña cuando lo abra.',
  'pdf.failed': 'No se pudieron mostrar las páginas',
};
