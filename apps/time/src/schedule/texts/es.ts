import type { Key } from './en';

export const es: Record<Key, string> = {
  'app.time.Work': 'Trabajo',
  'app.time.Transfer': 'Traslado',

  'app.time.schedule.own': 'Su día',
  'app.time.schedule.ownFailed': 'No podemos mostrar sus turnos de este día en este momento',
  'app.time.schedule.none': 'Este día no tiene turnos ni tiempo libre.',
  'app.time.schedule.hours': 'h',
  'app.time.schedule.approved': 'Aprobado',
  'app.time.schedule.requested': 'Pendiente',

  'app.time.schedule.offer': 'Ofrecer a mis compañeros',
  'app.time.schedule.takeBack': 'Retirar la oferta',
  'app.time.schedule.offered': 'Ofrecido',
  'app.time.schedule.posted':
    'Usted ofrece un turno de este día. Sigue siendo suyo hasta que un gerente se lo dé a otra persona.',
  'app.time.schedule.offerTitle': 'Ofrecer su turno',
  'app.time.schedule.offerText':
    'Puede que un gerente tenga que aprobarlo antes de que sus compañeros lo soliciten. El turno es suyo hasta que un gerente se lo dé a otra persona.',
  'app.time.schedule.offerWhich': '¿Qué turnos?',
  'app.time.schedule.offerNote': 'Nota para su gerente',
  'app.time.schedule.offerOne': 'Ofrecer turno',
  'app.time.schedule.offerSeveral': 'Ofrecer turnos',
  'app.time.schedule.notOffered': 'Su turno no se ofreció. Inténtelo de nuevo.',
  'app.time.schedule.partlyOffered':
    'Solo se ofrecieron algunos de sus turnos. Inténtelo de nuevo con los demás.',
  'app.time.schedule.isTaken': 'Ahora otra persona trabaja este turno.',
  'app.time.schedule.takeBackFailed': 'Su oferta no se retiró. Inténtelo de nuevo.',
  'app.time.schedule.waits': 'Su turno del {0} se ofrecerá cuando un gerente lo apruebe.',
  'app.time.schedule.waitSeveral': 'Sus turnos del {0} se ofrecerán cuando un gerente los apruebe.',
  'app.time.schedule.isOffered': 'Su turno del {0} se ofrece a sus compañeros.',
  'app.time.schedule.areOffered': 'Sus turnos del {0} se ofrecen a sus compañeros.',
  'app.time.schedule.tookBack': 'Su oferta se ha retirado.',

  'app.time.schedule.others': 'Turnos de mis compañeros',
  'app.time.schedule.othersFailed':
    'No podemos mostrar los turnos de sus compañeros en este momento',
  'app.time.schedule.othersNone': 'Nadie más trabaja este día.',
  'app.time.schedule.available': 'Turnos que puede solicitar',
  'app.time.schedule.working': 'Trabajan',
  'app.time.schedule.open': 'Turno disponible',
  'app.time.schedule.wages': '¿Cuánto ganaría?',
  'app.time.schedule.wagesOf': 'Unos {0} antes de impuestos',
  'app.time.schedule.ask': 'Solicitar turno',
  'app.time.schedule.asked': 'Solicitado',
  'app.time.schedule.unask': 'Cancelar la solicitud',
  'app.time.schedule.askTitle': 'Solicitar este turno',
  'app.time.schedule.askText':
    'Un gerente decide quién lo recibe. Lo verá en su calendario cuando sea suyo.',
  'app.time.schedule.askSend': 'Solicitar turno',
  'app.time.schedule.isGone': 'Ya no puede solicitar este turno.',
  'app.time.schedule.isAsked': 'Su gerente tiene su solicitud de este turno.',
  'app.time.schedule.isUnasked': 'Su solicitud está cancelada.',

  'app.time.schedule.off': 'Compañeros con tiempo libre',
  'app.time.schedule.offFailed': 'No podemos mostrar quién tiene libre en este momento',
  'app.time.schedule.offNone': 'Nadie tiene libre este día.',
};
