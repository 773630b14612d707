import type { ApprovalKey } from './en';

export const es: Record<ApprovalKey, string> = {
  'approvals.title': 'Aprobaciones',
  'approvals.tabs': 'Solicitudes',
  'approvals.current': 'Pendientes',
  'approvals.history': 'Historial',
  'approvals.current.none': 'No hay solicitudes pendientes',
  'approvals.current.noneText': 'Aquí aparecen los cambios que necesitan aprobación.',
  'approvals.history.none': 'Aún no hay decisiones',
  'approvals.history.noneText': 'Aquí aparecen las solicitudes aprobadas y rechazadas.',
  'approvals.all': 'Todas las solicitudes',
  'approvals.tasks': 'Tareas',

  'approvals.type': 'Tipo',
  'approvals.type.CLIENT_ACCESS': 'Acceso a la empresa',
  'approvals.type.DIRECT_DEPOSIT': 'Cuenta bancaria del empleado',
  'approvals.type.PERSONAL_DATA': 'Datos personales',
  'approvals.person': 'Persona',
  'approvals.requestedBy': 'Solicitado por',
  'approvals.requestedByName': 'Solicitado por {0}',
  'approvals.email': 'Correo electrónico',
  'approvals.requestedAt': 'Solicitado el',
  'approvals.what': 'Detalles',
  'approvals.decides': 'Decidido por',
  'approvals.waitsFor': 'Pendiente de',
  'approvals.decides.you': 'Usted',
  'approvals.decides.others': 'Otros',
  'approvals.status': 'Resultado',
  'approvals.status.APPROVED': 'Aprobada',
  'approvals.status.DECLINED': 'Rechazada',
  'approvals.status.WITHDRAWN': 'Retirada',
  'approvals.decidedAt': 'Decidido el',

  'approvals.request': 'Solicitud',
  'approvals.request.before': 'antes',
  'approvals.request.comment': 'Mensaje',
  'approvals.request.reason': 'Motivo',
  'approvals.request.ownReason': 'Motivo (opcional)',
  'approvals.request.approve': 'Aprobar',
  'approvals.request.decline': 'Rechazar',
  'approvals.request.approved': 'La solicitud está aprobada.',
  'approvals.request.declined': 'La solicitud está rechazada.',
  'approvals.request.others': 'Otra persona debe decidir sobre esta solicitud.',
  'approvals.request.othersNamed': 'Pendiente de la aprobación de {0}.',
  'approvals.request.quicker': 'Ya está decidida',
  'approvals.request.quickerText':
    'Otra persona ya decidió sobre esta solicitud, así que su decisión no se guardó.',
  'approvals.request.quickerNamed':
    '{0} ya decidió sobre esta solicitud, así que su decisión no se guardó.',
  'approvals.request.withdrawnText':
    'Esta solicitud se modificó o se canceló, así que su decisión no se guardó.',
  'approvals.request.withdrawnNamed':
    '{0} modificó o canceló esta solicitud, así que su decisión no se guardó.',

  'approvals.rules': 'Reglas de aprobación',
  'approvals.rules.text': 'Los cambios con una regla solo valen después de aprobarse.',
  'approvals.rules.byChange': 'Por cambio',
  'approvals.rules.byApprover': 'Por aprobador',
  'approvals.rules.none': 'Aún no hay reglas',
  'approvals.rules.noneText':
    'Sin reglas, los cambios solo necesitan aprobación donde el portal siempre la exige.',
  'approvals.rules.noneFor': 'Sin regla',
  'approvals.rules.add': 'Agregar regla',

  'approvals.rule': 'Regla de aprobación',
  'approvals.rule.types': 'Cambios que necesitan aprobación',
  'approvals.rule.typesMissing': 'Elija al menos uno.',
  'approvals.rule.changesBy': 'Cambiado por',
  'approvals.rule.changesBy.EVERYBODY': 'Todos',
  'approvals.rule.changesBy.EMPLOYEES': 'Empleados',
  'approvals.rule.changesBy.ADMINISTRATORS': 'Administradores',
  'approvals.rule.approver': 'Aprobador',
  'approvals.rule.approver.ADMINISTRATORS': 'Cualquier administrador',
  'approvals.rule.approver.SUPERVISOR': 'Su supervisor',
  'approvals.rule.approver.PERSON': 'Una persona en concreto',
  'approvals.rule.person': 'Persona',
  'approvals.rule.personMissing': 'Elija un aprobador.',
  'approvals.rule.choose': 'Elija una persona',
  'approvals.rule.saved': 'La regla está guardada.',
  'approvals.rule.deleteHeader': '¿Eliminar esta regla?',
  'approvals.rule.deleteText':
    'Estos cambios ya no necesitarán esta aprobación. Las solicitudes pendientes aún deben decidirse.',
  'approvals.rule.deleted': 'La regla está eliminada.',
  'approvals.rule.gone': 'Otra persona ya eliminó esta regla.',

  'approvals.tile.count': 'Necesitan su aprobación: {0}',

  'qel.landing.companyLinkRequestDrawer.title': 'Solicitar acceso a una empresa',
  'qel.landing.companyLinkRequestDrawer.text':
    'El administrador de la empresa recibirá su solicitud. El ID de 8 dígitos está en un talón de pago.',
  'qel.landing.companyLinkRequestDrawer.companyId': 'ID de la empresa',
  'qel.landing.companyLinkRequestDrawer.message': 'Mensaje (opcional)',
  'qel.landing.companyLinkRequestDrawer.send': 'Enviar solicitud',
  'qel.landing.companyLinkRequestDrawer.sent':
    'Se envió su solicitud. Cuando esté aprobada, vuelva a iniciar sesión para ver la empresa.',
  'qel.landing.companyLinkRequestDrawer.companyIdValidation':
    'Ingrese los 8 dígitos del ID de la empresa.',
  'qel.landing.companyLinkRequestDrawer.invalidCompanyTitle':
    'No encontramos ninguna empresa con este ID. Revise el número.',
  'qel.landing.companyLinkRequestDrawer.notChecked':
    'No pudimos comprobar este ID. Inténtelo de nuevo en un momento.',
  'qel.landing.companyLinkRequestDrawer.alreadyRequestedMessage':
    'Ya solicitó acceso a esta empresa. Su administrador aún debe decidir.',
  'qel.landing.companyLinkRequestDrawer.alreadyLinkedTitle': 'Ya tiene acceso',
  'qel.landing.companyLinkRequestDrawer.alreadyLinkedMessage':
    'Si no ve esta empresa, cierre la sesión y vuelva a iniciarla.',
  'qel.landing.companyLinkRequestDrawer.onboardingErrorTitle': 'Esta empresa aún no está lista',
  'qel.landing.companyLinkRequestDrawer.onboardingErrorMessage':
    'Todavía se está configurando. Inténtelo de nuevo en unos días.',
  'qel.landing.companyLinkRequestDrawer.userValidationTitle': 'Su cuenta ha cambiado',
  'qel.landing.companyLinkRequestDrawer.userValidationMessage':
    'Se unió con otra cuenta suya. Vuelva a cargar la página y envíe su solicitud otra vez.',
  'qel.landing.companyLinkRequestDrawer.reloadLinkText': 'Volver a cargar la página',
  'qel.landing.companyLinkRequestDrawer.failedTitle': 'No se envió su solicitud',
  'qel.landing.companyLinkRequestDrawer.failedText': 'Inténtelo de nuevo en un momento.',
  'qel.landing.companyLinkRequestDrawer.staffDecide':
    'Nuestros propios administradores pueden aprobar esta solicitud.',
  'qel.landing.companyLinkRequestDrawer.clientDecides':
    'Un administrador de la empresa debe aprobar esta solicitud.',
  'qel.landing.companyLinkRequestDrawer.role': 'Función',
  'qel.landing.companyLinkRequestDrawer.chooseRole': 'Elija una función',
  'qel.landing.companyLinkRequestDrawer.roleMissing': 'Elija una función.',
  'qel.landing.companyLinkRequestDrawer.role.SUPER_ADMIN': 'Superadministrador',
  'qel.landing.companyLinkRequestDrawer.role.COMPANY_ADMIN': 'Administrador de la empresa',
  'qel.landing.companyLinkRequestDrawer.role.HR_ADMIN': 'Administrador de recursos humanos',
  'qel.landing.companyLinkRequestDrawer.role.PAYROLL_ADMIN': 'Administrador de nómina',
  'qel.landing.companyLinkRequestDrawer.contact': 'Solicitado por (contacto de la empresa)',
  'qel.landing.companyLinkRequestDrawer.contactMissing': 'Ingrese el nombre del contacto.',
  'qel.landing.companyLinkRequestDrawer.file': 'Dónde está archivada su verificación (opcional)',
};
