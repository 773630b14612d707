import type { en } from './en';

export const es: Record<keyof typeof en, string> = {
  'companies.title': 'Sus clientes',
  'companies.empty': 'Ninguna empresa le ha dado acceso todavía.',
  'expUserSummaryApprove.title': 'Gastos',
  'expUserSummaryApprove.delinquent.header': 'Informes atrasados por aprobar: {0}',
  'expUserSummaryApprove.delinquent.subtext': 'Hay empleados que esperan su reembolso.',
  'expUserSummaryApprove.awaitingApproval.header': 'Informes por aprobar: {0}',
  'expUserSummaryApprove.noReports.header': 'No hay informes de gastos por aprobar.',
  'engage.title': 'Compromiso del personal',
  'engage.setup.text':
    'Pregunte a su personal cómo se siente en el trabajo y qué lo mejoraría. Configurarlo lleva unos minutos.',
  'engage.setup.link': 'Configurarlo',
  'engage.launch.text': 'Descubra cómo se siente el personal en el trabajo y qué lo mejoraría.',
  'engage.launch.link': 'Abrir el programa',
  engageSetupDataTermsHeader: '¿Compartir los datos de su empresa?',
  engageSetupDataTermsContent:
    'Para enviar encuestas, el programa necesita los nombres, los correos de trabajo y los departamentos de su personal. Los recibe cuando usted acepta.',
  engageSetupDataTermsDisagree: 'No compartir',
  engageSetupDataTermsAgree: 'Aceptar y registrarse',
  'reportDesigner.title': 'Informes en vivo',
  'reportDesigner.text': 'Parta de uno de estos y adáptelo a su gusto.',
  'reportDesigner.analyticsSoon': 'Los análisis de su personal aún se están preparando.',
  'reportDesigner.all': 'Todos los informes',
  'reportDesigner.back': 'Tablero',
  allyDeskTitle: 'AllyDesk',
  allyDeskTileDescription: 'Las nóminas de sus clientes en un solo lugar',
  allyDeskTileManageClients: 'Vea y administre a todos sus clientes',
  allyDeskTileRequestAccessShort: 'Solicite acceso a un cliente',
  allyDeskTileGetDetails: 'Consulte los detalles de cada nómina',
  allyDeskTileWelcome: 'Le damos la bienvenida a AllyDesk',
  allyDeskTileLookingForClients: '¿Busca a sus clientes?',
  allyDeskTileRequestAccessLong:
    'Solicite acceso a la nómina de una empresa. Cuando se apruebe, encontrará la empresa aquí.',
  allyDeskLinkButtonText: 'Abrir AllyDesk',
  'marketing.title': 'Para contadores',
};
