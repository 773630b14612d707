export const texts = {
  en: {
    ui: {
      choose: 'Choose a file',
      drop: 'or drop it here',
      chooseMany: 'Choose files',
      dropMany: 'or drop them here',
    },
    errors: {
      extraneous: { caption: 'Number of files allowed: @', message: 'Remove this file.' },
      overTotalSize: { caption: 'More than @ in total', message: 'Choose fewer or smaller files.' },
      overSized: { caption: 'The file is larger than @', message: 'Choose a smaller one.' },
      invalidType: {
        caption: 'This type of file cannot be used here',
        message: 'Choose one of these types: @',
      },
      unreadable: {
        caption: 'The file could not be read',
        message: 'Check that it is still there, then choose it again.',
      },
    },
  },
  es: {
    ui: {
      choose: 'Elija un archivo',
      drop: 'o suéltelo aquí',
      chooseMany: 'Elija archivos',
      dropMany: 'o suéltelos aquí',
    },
    errors: {
      extraneous: { caption: 'Cantidad de archivos permitida: @', message: 'Quite este archivo.' },
      overTotalSize: {
        caption: 'Más de @ en total',
        message: 'Elija menos archivos o más pequeños.',
      },
      overSized: { caption: 'El archivo supera los @', message: 'Elija uno más pequeño.' },
      invalidType: {
        caption: 'Este tipo de archivo no se puede usar aquí',
        message: 'Elija uno de estos tipos: @',
      },
      unreadable: {
        caption: 'No se pudo leer el archivo',
        message: 'Compruebe que sigue en su lugar y elíjalo de nuevo.',
      },
    },
  },
};
