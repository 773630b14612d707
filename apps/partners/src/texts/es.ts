import type { Key } from './en';

export const es: Record<Key, string> = {
  'connectedApps.title': 'Aplicaciones conectadas',
  'connectedApps.description': 'Aplicaciones de otras empresas que funcionan con este portal.',
  'connectedApps.open': 'Abrir {0}',
  'connectedApps.promotableFailed': 'No pudimos cargar las aplicaciones que puede conectar',
  'connectedApps.marketplace.bannerCaption':
    'Encuentre más aplicaciones que funcionan con su nómina',
  'connectedApps.marketplace.bannerDescription':
    'Conecte aplicaciones en la tienda y aparecerán aquí.',
  'connectedApps.marketplace.linkButton': 'Abrir la tienda',
  'connectedApps.pending.caption': 'Algunas aplicaciones requieren su atención',
  'connectedApps.pending.description': 'No funcionarán hasta que alguien termine de configurarlas.',
  'connectedApps.pending.cta': 'Ver qué falta',
  'connectedApps.purchaserPermissions':
    'Algunas aplicaciones cuestan dinero. Solo pueden conectarlas quienes pueden comprar para la empresa.',

  'connectedApps.group.actionNeeded': 'Acción necesaria',
  'connectedApps.group.connected': 'Conectadas',
  'connectedApps.group.others': 'Sin conectar',
  'connectedApps.group.promotable': 'Más aplicaciones para conectar',
  'connectedApps.groupEmpty.connected': 'Aún no hay aplicaciones conectadas.',
  'connectedApps.groupEmpty.promotable': 'No hay más aplicaciones para conectar.',

  'connectedApps.status.CONNECTED': 'Conectada',
  'connectedApps.status.NOT_CONNECTED': 'Sin conectar',
  'connectedApps.status.READY': 'Disponible pronto',
  'connectedApps.status.PENDING': 'Terminar la configuración',
  'connectedApps.status.EXPIRED': 'Conectar de nuevo',
  'connectedApps.status.TAA_SETUP_NEEDED': 'Configurar el registro de tiempo',

  'connectedApps.createdBy': 'Agregada por',
  'connectedApps.createdByIntegrated': 'Aplicación asociada, agregada por',
  'connectedApps.createdByVandrel': 'Aplicación nuestra, configurada por',

  'connectedApps.drawerTitle': 'Aplicaciones conectadas',
  'connectedApps.drawer.bannerCaption': '¿Busca otra cosa?',
  'connectedApps.drawer.bannerDescription': 'Hay más aplicaciones en la tienda.',
  'connectedApps.noPermissions.message': 'No tiene acceso a las aplicaciones conectadas',
  'connectedApps.noPermissions.description':
    'Si las necesita, pregunte a un administrador de su empresa.',
  'connectedApps.fullDrawerEmptyState.message': 'Todavía no hay aplicaciones',
  'connectedApps.fullDrawerEmptyState.description': 'Las aplicaciones conectadas aparecen aquí.',
  'connectedApps.fullDrawerAllDone.message': 'Todo listo: ninguna aplicación requiere su atención',
  'connectedApps.fullDrawerAllDone.cta': 'Ver todas las aplicaciones',

  'connectedApps.dialogTitle': 'Aplicación: {0}',
  'connectedApps.smallDeviceWarning.message': 'Esta página está hecha para una pantalla más grande',
  'connectedApps.smallDeviceWarning.description':
    'Puede continuar, pero es más fácil en una computadora.',
  'connectedApps.smallDeviceWarning.continue': 'Continuar',
  'connectedApps.onlineSupport.message': 'Solo el cliente puede abrir esta aplicación',
  'connectedApps.onlineSupport.description':
    'Si necesita ayuda con ella, consulte el soporte en línea.',
  'connectedApps.onlineSupport.submit': 'Abrir el soporte en línea',
  'connectedApps.comingSoon.message': 'Esta aplicación se podrá conectar pronto. Vuelva más tarde.',
  'connectedApps.notConnected.message':
    'Esta aplicación no está conectada. Puede conectarla en la tienda de aplicaciones.',
  'connectedApps.urlError.message':
    'Esta aplicación no se puede mostrar ahora. Inténtelo más tarde.',

  'connectedApps.jumpstart.title': 'Aplicación de registro de tiempo',
  'connectedApps.jumpstart.callToAction': '¿Registra el tiempo en otra aplicación? Conéctela',
  'connectedApps.jumpstart.text':
    'Una vez conectada, las horas llegan automáticamente a la nómina y nadie tiene que escribirlas.',
  'connectedApps.jumpstart.known': 'Puede conectar estas aplicaciones de registro de tiempo:',
  'connectedApps.jumpstart.showAll': 'Ver las aplicaciones conectadas',

  'coverage.title': 'Estados sin cobertura',
  'coverage.caption': 'Algunos de sus empleados trabajan en estados sin cobertura',
  'coverage.description': 'Agregue cobertura para que estén asegurados donde trabajen.',
  'coverage.buttonLabel': 'Ver los estados',
  'coverage.addCoverageTitle': 'Agregar cobertura',
  'coverage.missingStates': 'Estados sin cobertura',
  'coverage.viewOptions': 'Ver opciones',
  'coverage.goBack': 'Volver',

  'checkup.title': 'Repaso anual',
  'checkup.text': 'Lo que conviene revisar una vez al año',
  'checkup.TAKE_TRAINING': 'Haga las capacitaciones que vencen pronto',
  'checkup.SEE_OFFERS': 'Vea las ofertas de los socios',
  'checkup.other': 'Otro punto. Pida los detalles a su equipo de recursos humanos',
  'checkup.open': 'Ver ofertas',
  'checkup.ANNUAL_CHECKUP_COMPLETED_HEADER': 'Todo listo',
  'checkup.ANNUAL_CHECKUP_COMPLETED_DESCRIPTION': 'No queda nada por hacer en su repaso anual.',
  'checkup.ANNUAL_CHECKUP_TASK_COMPLETE_HEADER': 'Aquí no hay nada que hacer',
  'checkup.ANNUAL_CHECKUP_TASK_COMPLETE_DESCRIPTION':
    'Este año no tiene un repaso anual. Aún puede ver sus ofertas.',
  'checkup.ANNUAL_CHECKUP_GO_TO_MY_PERKS': 'Ir a mis ofertas',
};
