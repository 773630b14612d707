const en = {
  busy: 'Busy',
  cancel: 'Cancel',
  close: 'Close',
  done: 'Done',
  gotIt: 'Got it',
  errorDialog: {
    title: 'Something went wrong',
    workingOnIt: 'We’re working on it. Try again in a moment.',
    havingTrouble: 'We’re still having trouble. Please come back later.',
    tryAgain: 'Try again',
    gotIt: 'Got it',
  },
  noAccessDialog: {
    title: 'You don’t have access to this',
    description: 'Ask an administrator of your company for access.',
    close: 'Close',
  },
  successDialog: {
    title: 'This issue is resolved',
    startPayroll: 'Start payroll',
    backToPreflight: 'Back to the issues',
    openNextIssue: 'Open the next issue',
  },
};

type Translated<Texts> = {
  [Key in keyof Texts]: Texts[Key] extends string ? string : Translated<Texts[Key]>;
};

const es: Translated<typeof en> = {
  busy: 'Ocupado',
  cancel: 'Cancelar',
  close: 'Cerrar',
  done: 'Listo',
  gotIt: 'Entendido',
  errorDialog: {
    title: 'Algo ha salido mal',
    workingOnIt: 'Estamos trabajando en ello. Inténtelo de nuevo en un momento.',
    havingTrouble: 'El problema continúa. Vuelva a intentarlo más tarde.',
    tryAgain: 'Intentar de nuevo',
    gotIt: 'Entendido',
  },
  noAccessDialog: {
    title: 'No tiene acceso a esto',
    description: 'Pida acceso a un administrador de su empresa.',
    close: 'Cerrar',
  },
  successDialog: {
    title: 'Este problema está resuelto',
    startPayroll: 'Iniciar la nómina',
    backToPreflight: 'Volver a los problemas',
    openNextIssue: 'Abrir el siguiente problema',
  },
};

export const globalLocales = { en, es };
