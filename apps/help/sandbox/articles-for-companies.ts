import {
  appLink,
  bulletList,
  headedSection,
  orderedList,
  textParagraphs,
  type Written,
} from './article';

const firstPayroll = 'first-payroll';

/**
 * Articles for administrators about payroll, people and the company. The four articles of a guide
 * stand in reading order.
 */
export const articlesForCompanies: readonly Written[] = [
  {
    id: 'payroll-start',
    topic: 'PAYROLL',
    guideId: firstPayroll,
    ageInDays: 14,
    en: {
      title: 'Start a payroll',
      summary: 'Choose the payroll, and how to create its checks.',
      body:
        orderedList(
          `Open ${appLink('PAYROLL_HTML', 'Payroll')}. The next payroll due is at the top, with its submission deadline.`,
          'Choose “Start payroll”.',
          'Create the checks automatically, or enter everything yourself.',
        ) +
        textParagraphs(
          'If your company doesn’t track time in the portal, you can also import hours from a file.',
          'No one is paid until you submit. You can leave at any time and continue later.',
        ),
    },
    es: {
      title: 'Iniciar una nómina',
      summary: 'Elija la nómina y cómo se crean sus cheques.',
      body:
        orderedList(
          `Abra ${appLink('PAYROLL_HTML', 'Nómina')}. Primero aparece la siguiente, con el día en que debe enviarla.`,
          'Elija “Iniciar nómina”.',
          'Haga que los cheques se creen automáticamente o ingrese todo por su cuenta.',
        ) +
        textParagraphs(
          'Si su empresa no registra el tiempo en el portal, también puede importar las horas de un archivo.',
          'Nadie recibe un pago antes de que usted envíe la nómina. Puede salir cuando quiera y continuar después.',
        ),
    },
  },
  {
    id: 'payroll-enter-pay',
    topic: 'PAYROLL',
    guideId: firstPayroll,
    ageInDays: 14,
    en: {
      title: 'Enter hours and pay',
      summary: 'Fill in each payee’s hours, bonuses and other earnings.',
      body:
        textParagraphs(
          'Each payee has a row. Salaries and standard hours are filled in automatically if you’ve set that up.',
        ) +
        bulletList(
          'Type the hours into the columns, and press Tab to go to the next one.',
          'Open a payee to enter anything without a column, such as a bonus or a deduction.',
          'If someone isn’t paid this time, leave their row empty.',
        ) +
        textParagraphs('Choose “Save” to keep what you entered. Rows with errors are marked.'),
    },
    es: {
      title: 'Ingresar horas y pagos',
      summary: 'Complete las horas, los bonos y los demás ingresos de cada beneficiario.',
      body:
        textParagraphs(
          'Cada beneficiario tiene una fila. Quienes tienen salario u horas habituales ya aparecen completos, si usted lo ha pedido así.',
        ) +
        bulletList(
          'Escriba las horas en las columnas y avance con la tecla Tab.',
          'Abra un beneficiario para lo que no tiene columna, como un bono o una deducción.',
          '¿Alguien no debe recibir pago esta vez? Deje la fila vacía.',
        ) +
        textParagraphs(
          'Lo que ingresa se guarda con “Guardar”. Las filas con errores quedan señaladas.',
        ),
    },
  },
  {
    id: 'payroll-review',
    topic: 'PAYROLL',
    guideId: firstPayroll,
    ageInDays: 14,
    en: {
      title: 'Review the totals',
      summary: 'Compare this payroll with the last one before you submit it.',
      body:
        textParagraphs(
          'The review shows total pay, taxes, and the total debit from your bank account.',
        ) +
        headedSection(
          'Check these',
          bulletList(
            'Is anyone paid much more or less than last time?',
            'Does the payroll include everyone who worked, and no one who left?',
            'Will there be enough money in the account the day before the check date?',
          ),
        ),
    },
    es: {
      title: 'Revisar los totales',
      summary: 'Compare la nómina con la anterior antes de enviarla.',
      body:
        textParagraphs(
          'La revisión muestra a cuánto asciende la nómina: pagos, impuestos y el débito total de su cuenta bancaria.',
        ) +
        headedSection(
          'Fíjese en esto',
          bulletList(
            '¿Alguien recibe mucho más o menos que la última vez?',
            '¿Están todos los que trabajaron y nadie que se haya ido?',
            '¿Hay dinero suficiente en la cuenta el día anterior a la fecha de pago?',
          ),
        ),
    },
  },
  {
    id: 'payroll-submit',
    topic: 'PAYROLL',
    guideId: firstPayroll,
    ageInDays: 14,
    en: {
      title: 'Submit the payroll',
      summary: 'When to submit it, when the money leaves your account, and what happens next.',
      body:
        textParagraphs(
          'Submit the payroll by the deadline shown next to it. We debit your account the banking day before the check date. Then we pay your people, and the taxes to the agencies.',
        ) +
        textParagraphs(
          'You can’t change a payroll after you submit it. To fix a mistake, void the check or pay the difference in the next payroll.',
        ) +
        textParagraphs(
          'If you missed the deadline, submit it anyway and call us. We’ll tell you when your people can be paid.',
        ),
    },
    es: {
      title: 'Enviar la nómina',
      summary: 'Hasta cuándo enviarla, cuándo sale el dinero de su cuenta y qué ocurre después.',
      body:
        textParagraphs(
          'Envíe la nómina a más tardar en la fecha límite que aparece junto a ella. Debitamos su cuenta el día hábil anterior a la fecha de pago. Luego pagamos a su personal, y los impuestos a las agencias.',
        ) +
        textParagraphs(
          'Después ya no se puede cambiar nada en ella. Si hay un error, anule el cheque o pague el resto con la próxima nómina.',
        ) +
        textParagraphs(
          '¿Ya es tarde? Envíela de todos modos y llámenos: le diremos cuándo puede recibir su pago el personal.',
        ),
    },
  },
  {
    id: 'void-check',
    topic: 'PAYROLL',
    ageInDays: 30,
    en: {
      title: 'Void a check',
      summary: 'Void a check that was wrong, lost or never cashed.',
      body:
        orderedList(
          `Open ${appLink('PAYROLL_HTML', 'Payroll')}, and choose “Void a check”.`,
          'Find the check by payee and check date.',
          'Choose the payroll in which to void it.',
        ) +
        textParagraphs(
          'This also corrects the taxes. If the person has already been paid, agree with them on how they’ll pay the money back.',
        ),
    },
    es: {
      title: 'Anular un cheque',
      summary: 'Retire un cheque que estaba mal, se perdió o nunca se cobró.',
      body:
        orderedList(
          `Abra ${appLink('PAYROLL_HTML', 'Nómina')} y elija “Anular un cheque”.`,
          'Busque el cheque por su beneficiario y fecha.',
          'Diga en qué nómina debe anularse.',
        ) +
        textParagraphs(
          'Los impuestos se corrigen con ello. Si la persona ya recibió el pago, acuerde con ella cómo devolverá el dinero.',
        ),
    },
  },
  {
    id: 'pay-bonus',
    topic: 'PAYROLL',
    ageInDays: 52,
    en: {
      title: 'Pay a bonus',
      summary: 'Add it to the regular check, or pay it on a separate one.',
      body:
        textParagraphs(
          'The easiest way is to add it to the regular check: open the payee, add the earning “Bonus”, and enter the amount.',
        ) +
        textParagraphs(
          'On a separate check, the bonus is taxed at a fixed rate. Add a second check for the payee, and enter the bonus there.',
        ),
    },
    es: {
      title: 'Pagar un bono',
      summary: 'Páguelo con el cheque habitual o en uno aparte.',
      body:
        textParagraphs(
          'En el cheque habitual es lo más sencillo: abra el beneficiario, agregue el bono e indique el importe.',
        ) +
        textParagraphs(
          'En un cheque aparte se le aplica una tasa fija de impuestos y se distingue mejor. Agregue un segundo cheque e ingréselo allí.',
        ),
    },
  },
  {
    id: 'approve-time-cards',
    topic: 'TIME',
    ageInDays: 23,
    en: {
      title: 'Approve time cards',
      summary: 'Find missing punches, and approve a whole team at once.',
      body:
        orderedList(
          'Open the time cards of the pay period.',
          'Show the ones with missing punches, and fill in the punches.',
          'Select all the correct ones, and approve them together.',
        ) +
        textParagraphs(
          'Approved hours go into the next payroll. If a day is changed later, it needs approval again.',
        ),
    },
    es: {
      title: 'Aprobar tarjetas de tiempo',
      summary: 'Busque lo que falta y apruebe a todo un equipo a la vez.',
      body:
        orderedList(
          'Abra las tarjetas de tiempo del período de pago.',
          'Muestre las que tienen registros faltantes y complételos.',
          'Elija todas las correctas y apruébelas juntas.',
        ) +
        textParagraphs(
          'Las horas aprobadas pasan a la próxima nómina. Si un día se cambia después, debe aprobarse de nuevo.',
        ),
    },
  },
  {
    id: 'plan-shifts',
    topic: 'TIME',
    ageInDays: 44,
    en: {
      title: 'Schedule shifts',
      summary: 'Schedule a week, copy it to the next one, and publish it.',
      body:
        orderedList(
          'Open the schedule, and choose a week.',
          'Add a shift in a person’s row, under the right day.',
          'Copy the week if the next one is similar.',
          'Publish it. Your people can’t see it until you do.',
        ) + textParagraphs('Days off are marked, so you don’t schedule anyone who’s away.'),
    },
    es: {
      title: 'Planificar turnos',
      summary: 'Prepare una semana, cópiela a la siguiente y avise a su personal.',
      body:
        orderedList(
          'Abra el horario y elija una semana.',
          'Agregue un turno donde se cruzan una persona y un día.',
          'Copie la semana si la siguiente es parecida.',
          'Publíquela: solo entonces la ve su personal.',
        ) +
        textParagraphs('Los días libres de cada persona están señalados, para que no la incluya.'),
    },
  },
  {
    id: 'hire',
    topic: 'PEOPLE',
    ageInDays: 19,
    en: {
      title: 'Add a new hire',
      summary: 'Add a new employee, and let them fill in their own data.',
      body:
        orderedList(
          `Open ${appLink('COMPANY_DIR_ADM', 'People')}, and choose “Add person”.`,
          'Enter their name, first day, job and pay.',
          'Enter their email address to invite them. They then enter their own address, bank account and tax details, and sign the documents you send.',
        ) +
        textParagraphs(
          'New hires must be reported to the state within 20 days. We do that with their first payroll.',
        ),
    },
    es: {
      title: 'Agregar a un nuevo empleado',
      summary: 'Agréguelo y deje que complete sus propios datos.',
      body:
        orderedList(
          `Abra ${appLink('COMPANY_DIR_ADM', 'Personal')} y elija “Agregar persona”.`,
          'Ingrese su nombre, el primer día, el puesto y el pago.',
          'Con su correo electrónico recibe una invitación: ella misma ingresa su dirección, cuenta bancaria e impuestos, y firma lo que usted pida.',
        ) +
        textParagraphs(
          'Un nuevo empleado debe notificarse al estado en un plazo de 20 días. Lo hacemos con su primera nómina.',
        ),
    },
  },
  {
    id: 'missing-tax-ids',
    topic: 'PEOPLE',
    ageInDays: 8,
    en: {
      title: 'Missing Social Security numbers',
      summary: 'See whose number is missing. Enter it, or ask for it.',
      body:
        orderedList(
          `Open ${appLink('TaxCenterMissingSSNApp', 'Missing Social Security numbers')}.`,
          'Choose “Remind” next to each employee. We’ll email them to ask for their number.',
        ) +
        textParagraphs(
          `If you know the number, open the person under ${appLink('COMPANY_DIR_ADM', 'People')}, choose “Edit” next to their personal details, and enter it there.`,
          'Tax agencies need a number for everyone you pay.',
        ),
    },
    es: {
      title: 'Números de Seguro Social faltantes',
      summary: 'Vea a quién le falta el número. Escríbalo o pídaselo.',
      body:
        orderedList(
          `Abra ${appLink('TaxCenterMissingSSNApp', 'Números de Seguro Social faltantes')}.`,
          'Elija “Recordar” junto a cada empleado. Le enviaremos un correo para pedirle su número.',
        ) +
        textParagraphs(
          `Si conoce el número, abra a la persona en ${appLink('COMPANY_DIR_ADM', 'Personal')}, elija “Editar” junto a sus datos personales y escríbalo allí.`,
          'Las agencias tributarias necesitan un número de cada persona a la que paga.',
        ),
    },
  },
  {
    id: 'change-pay-rate',
    topic: 'PEOPLE',
    ageInDays: 37,
    en: {
      title: 'Give someone a raise',
      summary: 'Change an hourly rate or a salary.',
      body:
        orderedList(
          'Open the person in People, choose “Pay”, and then “Go to the classic portal”.',
          'Enter the new rate and its effective date.',
          'Save it. Payrolls starting on that date use the new rate.',
        ) +
        textParagraphs(
          'An effective date in the past doesn’t change earlier checks. Pay the difference as an extra earning. Until someone’s first payroll is submitted, you can correct their pay right there: choose “Edit pay”.',
        ),
    },
    es: {
      title: 'Aumentar el sueldo a una persona',
      summary: 'Cambie una tarifa por hora o un salario a partir de cierto día.',
      body:
        orderedList(
          'Abra a la persona en Personal, elija “Pago” y luego “Ir al portal clásico”.',
          'Ingrese la nueva tarifa y el día a partir del cual vale.',
          'Guárdela. Se usa en las nóminas desde ese día.',
        ) +
        textParagraphs(
          'Un día pasado no cambia los cheques ya pagados. Pague la diferencia como un ingreso adicional. Hasta que se envíe la primera nómina de una persona, puede corregir su pago allí mismo: elija “Editar pago”.',
        ),
    },
  },
  {
    id: 'change-department',
    topic: 'PEOPLE',
    ageInDays: 2,
    en: {
      title: 'Move someone to another department',
      summary: 'Change the department of one or more employees.',
      body:
        orderedList(
          'Choose “Back to the classic portal” below the navigation, and open the person there.',
          'Choose the new department, and the day they start there.',
          'Save the change. Do the same for each person who moves.',
        ) +
        textParagraphs(
          'Departments can’t be changed in the new portal yet. You’ll see the new one there once it’s saved.',
        ),
    },
    es: {
      title: 'Cambiar de departamento a una persona',
      summary: 'Cambie el departamento de uno o varios empleados.',
      body:
        orderedList(
          'Elija “Volver al portal clásico” debajo de la navegación y abra allí a la persona.',
          'Elija el departamento nuevo y el día en que empieza allí.',
          'Guarde el cambio. Haga lo mismo con cada persona que se cambia.',
        ) +
        textParagraphs(
          'En el portal nuevo todavía no se puede cambiar el departamento. Allí verá el nuevo en cuanto esté guardado.',
        ),
    },
  },
  {
    id: 'change-withholding',
    topic: 'PEOPLE',
    ageInDays: 2,
    en: {
      title: 'Enter an employee’s new W-4',
      summary: 'Change how much tax is withheld from someone’s pay.',
      body:
        orderedList(
          'Ask the employee for a signed W-4, and keep it in your files.',
          'Open the person in People, choose “Pay”, and then “Go to the classic portal”.',
          'Enter there what the form says.',
        ) + textParagraphs('Payrolls you start after that use the new data.'),
    },
    es: {
      title: 'Ingresar el nuevo W-4 de un empleado',
      summary: 'Cambie cuánto impuesto se retiene del pago de una persona.',
      body:
        orderedList(
          'Pida al empleado un W-4 firmado y guárdelo en sus archivos.',
          'Abra a la persona en Personal, elija “Pago” y luego “Ir al portal clásico”.',
          'Ingrese allí lo que dice el formulario.',
        ) + textParagraphs('Las nóminas que inicie después usan los datos nuevos.'),
    },
  },
  {
    id: 'follow-applicants',
    topic: 'PEOPLE',
    ageInDays: 2,
    en: {
      title: 'Post a job and follow its applicants',
      summary: 'Publish a job, and move candidates from stage to stage until you hire someone.',
      body:
        orderedList(
          `Open ${appLink('HIRING', 'Hiring')}, choose “Add job”, and publish it when it’s ready.`,
          'Open the job to see who has applied.',
          'Open a candidate, and change their stage. Some stages send a message: the list says which.',
        ) +
        textParagraphs(
          'When you hire someone, you can add them to People without typing their data again.',
        ),
    },
    es: {
      title: 'Publicar un empleo y seguir a los candidatos',
      summary:
        'Publique un empleo y lleve a los candidatos de etapa en etapa hasta contratar a alguien.',
      body:
        orderedList(
          `Abra ${appLink('HIRING', 'Contratación')}, elija “Agregar empleo” y publíquelo cuando esté listo.`,
          'Abra el empleo para ver quién se ha postulado.',
          'Abra a un candidato y cambie su etapa. Algunas etapas envían un mensaje: la lista dice cuáles.',
        ) +
        textParagraphs(
          'Cuando contrate a alguien, puede agregarlo a Personal sin escribir sus datos otra vez.',
        ),
    },
  },
  {
    id: 'assign-training',
    topic: 'PEOPLE',
    ageInDays: 2,
    en: {
      title: 'Assign a training',
      summary: 'Give someone a course, and see whether it’s done.',
      body:
        orderedList(
          `Open the person under ${appLink('COMPANY_DIR_ADM', 'People')}, and choose “Trainings”.`,
          'Choose “Assign training”, and find the course.',
          'Come back there to see how far they are, and what’s overdue.',
        ) + textParagraphs('New hires have to be connected first. That can take a few days.'),
    },
    es: {
      title: 'Asignar una capacitación',
      summary: 'Dé un curso a una persona y vea si lo terminó.',
      body:
        orderedList(
          `Abra a la persona en ${appLink('COMPANY_DIR_ADM', 'Personal')} y elija “Capacitaciones”.`,
          'Elija “Asignar capacitación” y busque el curso.',
          'Vuelva allí para ver cuánto ha avanzado y qué está atrasado.',
        ) +
        textParagraphs(
          'Los empleados nuevos deben estar conectados primero. Puede tardar unos días.',
        ),
    },
  },
  {
    id: 'tax-credits',
    topic: 'PEOPLE',
    ageInDays: 2,
    en: {
      title: 'Get tax credits for new hires',
      summary: 'Your company can pay less tax for hiring certain people.',
      body:
        orderedList(
          `Open the ${appLink('HRO_ADM', 'HR Center')}, and choose “Tax credits for new hires”.`,
          'Sign up once for your company.',
          'Each new hire answers a few questions as one of their first tasks. We’ll check whether your company gets a credit.',
        ) +
        textParagraphs(
          'Ask them to answer soon: the state has to get the form within 28 days of their first day.',
        ),
    },
    es: {
      title: 'Obtener créditos fiscales por nuevos empleados',
      summary: 'Su empresa puede pagar menos impuestos si contrata a ciertas personas.',
      body:
        orderedList(
          `Abra el ${appLink('HRO_ADM', 'Centro de RR. HH.')} y elija “Créditos fiscales por empleados nuevos”.`,
          'Inscriba a su empresa una sola vez.',
          'Cada empleado nuevo responde unas preguntas entre sus primeras tareas. Nosotros comprobamos si su empresa recibe un crédito.',
        ) +
        textParagraphs(
          'Pídales que respondan pronto: el estado debe recibir el formulario en los 28 días posteriores al primer día de trabajo.',
        ),
    },
  },
  {
    id: 'end-employment',
    topic: 'PEOPLE',
    ageInDays: 66,
    en: {
      title: 'Terminate an employee',
      summary: 'Enter their last day, and prepare their final check.',
      body:
        orderedList(
          'Choose “Back to the classic portal” below the navigation, open the person there, and choose to terminate them.',
          'Enter the last day and the reason.',
          'Decide what to include in the final check, such as unused vacation.',
        ) +
        textParagraphs(
          'Some states require you to pay the final check on the last day. Former employees can still sign in to see their check stubs and W-2s.',
        ),
    },
    es: {
      title: 'Una persona deja la empresa',
      summary: 'Ingrese el último día y ocúpese del último cheque.',
      body:
        orderedList(
          'Elija “Volver al portal clásico” debajo de la navegación, abra allí a la persona y termine su empleo.',
          'Ingrese el último día y el motivo.',
          'Decida qué debe incluir el último cheque, como vacaciones no tomadas.',
        ) +
        textParagraphs(
          'Algunos estados exigen pagar el último cheque el último día.',
          'Quien se ha ido puede seguir entrando para ver sus talones y su W-2.',
        ),
    },
  },
  {
    id: 'bank-changes',
    topic: 'PEOPLE',
    ageInDays: 71,
    en: {
      title: 'Bank account changes that need approval',
      summary: 'Where to enter an employee’s new bank account, and who has to approve it.',
      body:
        orderedList(
          'Open the person in People, choose “Pay”, and then “Go to the classic portal”.',
          'Enter the routing number and account number there.',
        ) +
        textParagraphs(
          'When an employee’s bank account is changed, they have to approve the change. This keeps anyone else from redirecting their pay.',
        ) +
        textParagraphs(
          `Under ${appLink('COMPANY_DIR_ADM', 'People')} you can see who hasn’t approved yet.`,
          'Send them a reminder: until they approve, their pay goes to the old account.',
        ) +
        textParagraphs(
          `If the dashboard says that a bank change needs approval, your company has to approve it, too. You’ll find it under ${appLink('ApprovalsApp', 'Approvals')}.`,
        ),
    },
    es: {
      title: 'Cambios de cuenta bancaria por aprobar',
      summary: 'Dónde ingresar una cuenta nueva y quién debe aprobarla.',
      body:
        orderedList(
          'Abra a la persona en Personal, elija “Pago” y luego “Ir al portal clásico”.',
          'Ingrese allí el número de ruta y el de cuenta.',
        ) +
        textParagraphs(
          'Cuando se cambia una cuenta bancaria, su titular debe aprobarlo. Así nadie puede enviar a otro lugar el pago de una persona.',
        ) +
        textParagraphs(
          `En ${appLink('COMPANY_DIR_ADM', 'Personal')} ve quién no lo ha hecho.`,
          'Recuérdeselo: hasta entonces, su pago va a la cuenta anterior.',
        ) +
        textParagraphs(
          `Si el tablero dice que falta aprobar un cambio de cuenta, también debe aprobarlo su empresa. Está en ${appLink('ApprovalsApp', 'Aprobaciones')}.`,
        ),
    },
  },
  {
    id: 'share-document',
    topic: 'DOCUMENTS',
    ageInDays: 25,
    en: {
      title: 'Share a document with your people',
      summary: 'Share a handbook or a notice with everyone, or only with some people.',
      body:
        orderedList(
          `Open ${appLink('COMPANY_DOCS', 'Documents')}, and add the file.`,
          'Choose who can see it: everyone, a department, or certain people.',
          'If they have to read it, ask them to confirm that they did.',
        ) + textParagraphs('You can see who has confirmed it, and send the others a reminder.'),
    },
    es: {
      title: 'Compartir un documento con su personal',
      summary: 'Publique un manual o un aviso para todos o para algunos.',
      body:
        orderedList(
          `Abra ${appLink('COMPANY_DOCS', 'Documentos')} y agregue el archivo.`,
          'Elija quién puede verlo: todos, un departamento o ciertas personas.',
          'Pida una confirmación si deben haberlo leído.',
        ) + textParagraphs('Usted ve quién lo ha confirmado y puede recordárselo a los demás.'),
    },
  },
  {
    id: 'ask-for-signature',
    topic: 'DOCUMENTS',
    ageInDays: 39,
    en: {
      title: 'Request signatures',
      summary: 'Send a document to one or more people, and see who has signed.',
      body:
        orderedList(
          `Open ${appLink('COMPANY_DOCS', 'Documents')}, and choose the document.`,
          'Mark where people need to sign or fill something in.',
          'Choose the people, and send it.',
        ) + textParagraphs('Each person gets their own copy. Signed documents can’t be changed.'),
    },
    es: {
      title: 'Hacer firmar un documento',
      summary: 'Envíe un documento a varias personas y siga quién ha firmado.',
      body:
        orderedList(
          `Abra ${appLink('COMPANY_DOCS', 'Documentos')} y elija el documento.`,
          'Señale dónde hay que firmar o completar algo.',
          'Elija a las personas y envíelo.',
        ) +
        textParagraphs('Cada persona recibe su propia copia. Lo firmado ya no se puede cambiar.'),
    },
  },
  {
    id: 'run-report',
    topic: 'REPORTS',
    ageInDays: 18,
    en: {
      title: 'Run a report',
      summary: 'Choose a report, its dates and its file format, and download it.',
      body:
        orderedList(
          `Open ${appLink('ReportingApp', 'Reports')}, and search for the report by name or keyword.`,
          'Choose the companies, the dates and the file format.',
          'Run it. It takes a moment, and you can keep working.',
        ) +
        textParagraphs(
          'Select the star next to the reports you use often, so you can find them under “Favorites”.',
        ),
    },
    es: {
      title: 'Generar un informe',
      summary: 'Elija un informe, sus fechas y su formato, y descárguelo.',
      body:
        orderedList(
          `Abra ${appLink('ReportingApp', 'Informes')} y busque el informe por su nombre o su contenido.`,
          'Elija las empresas, las fechas y PDF u hoja de cálculo.',
          'Genérelo. Tarda un momento, y usted puede seguir trabajando.',
        ) +
        textParagraphs(
          'Marque con una estrella los informes que usa a menudo para encontrarlos en “Favoritos”.',
        ),
    },
  },
  {
    id: 'payroll-to-books',
    topic: 'REPORTS',
    ageInDays: 80,
    en: {
      title: 'Reports for your accountant',
      summary: 'Which payroll reports they need, and when.',
      body:
        textParagraphs(
          'After each payroll, your accountant needs three reports, preferably as spreadsheets:',
        ) +
        bulletList(
          'the payroll register, with each check,',
          'the taxes by agency,',
          'the total debit from your bank account.',
        ) +
        textParagraphs('Put all three in a set to find them in one place.'),
    },
    es: {
      title: 'Informes para su contador',
      summary: 'Qué informes de nómina necesita y cuándo.',
      body:
        textParagraphs(
          'Su contador necesita tres informes después de cada nómina, mejor como hojas de cálculo:',
        ) +
        bulletList(
          'el registro de la nómina, con cada cheque,',
          'los impuestos por agencia,',
          'el débito total de su cuenta bancaria.',
        ) +
        textParagraphs('Guarde los tres en un conjunto para encontrarlos en un solo lugar.'),
    },
  },
  {
    id: 'give-access',
    topic: 'COMPANY',
    ageInDays: 11,
    en: {
      title: 'Give someone access to the portal',
      summary: 'Choose who can run payroll, approve time or only view.',
      body:
        orderedList(
          'Choose “Back to the classic portal” below the navigation, and open the list of users there.',
          'Choose a person, or invite someone from outside, such as your accountant.',
          'Choose what they can see and change.',
        ) +
        textParagraphs(
          'Remove access as soon as someone no longer needs it. They can’t sign in anymore after that.',
        ),
    },
    es: {
      title: 'Dar acceso al portal a una persona',
      summary: 'Decida quién puede procesar la nómina, aprobar tiempo o solo mirar.',
      body:
        orderedList(
          'Elija “Volver al portal clásico” debajo de la navegación y abra allí la lista de usuarios.',
          'Elija a una persona o invite a alguien externo, como su contador.',
          'Elija qué puede ver y cambiar.',
        ) +
        textParagraphs(
          'Retire el acceso en cuanto alguien ya no lo necesite. Su contraseña deja de valer.',
        ),
    },
  },
  {
    id: 'add-location',
    topic: 'COMPANY',
    ageInDays: 90,
    en: {
      title: 'Add a new location',
      summary: 'Add it before you pay anyone who works there.',
      body:
        orderedList(
          `Open ${appLink('COMPANY_HTML', 'Company settings')}, and go to your locations.`,
          'Add the location and its address.',
          'Choose who works there, and their first day at that location.',
        ) +
        textParagraphs(
          'In another state, your company needs tax IDs from that state. Apply early, because it can take weeks.',
        ),
    },
    es: {
      title: 'Agregar una ubicación',
      summary: 'Agréguela antes de pagar a alguien que trabaje allí.',
      body:
        orderedList(
          `Abra ${appLink('COMPANY_HTML', 'Configuración de la empresa')} y vaya a sus ubicaciones.`,
          'Agregue la ubicación y su dirección.',
          'Diga quién trabaja allí y desde qué día.',
        ) +
        textParagraphs(
          'En otro estado, su empresa necesita números fiscales de ese estado. Solicítelos pronto: puede tardar semanas.',
        ),
    },
  },
  {
    id: 'taxes-who-can-sign',
    topic: 'COMPANY',
    ageInDays: 21,
    en: {
      title: 'Who can sign for a tax agency',
      summary: 'Who can authorize us to pay your company’s taxes.',
      body:
        textParagraphs(
          'A tax agency lets us pay for you once an authorized signer has signed a power of attorney:',
        ) +
        bulletList(
          'an owner or a partner,',
          'an officer, such as the president or the treasurer,',
          'anyone they have authorized in writing.',
        ) +
        textParagraphs('Your accountant can’t sign unless they’re one of these people.'),
    },
    es: {
      title: 'Quién puede firmar ante una agencia tributaria',
      summary: 'Con qué firma podemos pagar los impuestos de su empresa.',
      body:
        textParagraphs(
          'Una agencia nos deja pagar por usted cuando firma un poder alguien que puede hablar en nombre de su empresa:',
        ) +
        bulletList(
          'su propietario o un socio,',
          'un directivo, por ejemplo, el presidente o el tesorero,',
          'quien uno de ellos haya nombrado por escrito.',
        ) +
        textParagraphs('Su contador no puede firmar, a menos que sea una de estas personas.'),
    },
  },
  {
    id: 'retirement-classifications',
    topic: 'PEOPLE',
    ageInDays: 33,
    en: {
      title: 'Highly compensated and key employees',
      summary: 'Who they are, and why it matters for your retirement plan.',
      body:
        textParagraphs(
          'Each year, we test whether your retirement plan is fair to everyone. The tests look at two groups.',
        ) +
        headedSection(
          'Highly compensated employees (HCE)',
          bulletList(
            'anyone who owned more than 5 percent of the company this year or last year,',
            'their spouse, children, grandchildren and parents, if they work there too,',
            'anyone who was paid more last year than a limit set by the IRS.',
          ),
        ) +
        headedSection(
          'Key employees',
          bulletList(
            'officers who are paid more than another IRS limit,',
            'anyone who owns more than 5 percent of the company,',
            'anyone who owns more than 1 percent and is paid more than $150,000,',
            'the families of these owners.',
          ),
        ) +
        textParagraphs(
          'A person can be in both groups, or in neither. Check both years, because the tests compare them.',
        ),
    },
    es: {
      title: 'Empleados altamente remunerados y clave',
      summary: 'Quién cuenta como tal en su plan de jubilación y por qué importa.',
      body:
        textParagraphs(
          'Cada año comprobamos si su plan de jubilación es justo con todos. Para ello debe conocer dos grupos.',
        ) +
        headedSection(
          'Empleados altamente remunerados (HCE)',
          bulletList(
            'quienes tuvieron más del 5 por ciento de la empresa este año o el anterior,',
            'su cónyuge, hijos, nietos y padres que también trabajan allí,',
            'quienes ganaron el año anterior más que un límite que fija el IRS.',
          ),
        ) +
        headedSection(
          'Empleados clave',
          bulletList(
            'directivos que ganan más que otro límite del IRS,',
            'quienes tienen más del 5 por ciento de la empresa,',
            'quienes tienen más del 1 por ciento y ganan más de $150,000,',
            'las familias de estos propietarios.',
          ),
        ) +
        textParagraphs(
          'Una persona puede pertenecer a ambos grupos o a ninguno. Revise los dos años: las pruebas los comparan.',
        ),
    },
  },
  {
    id: 'retirement-employee-data',
    topic: 'PEOPLE',
    ageInDays: 40,
    en: {
      title: 'Fill in missing data for your retirement plan',
      summary: 'What the plan needs to know about each employee, and how to add many at once.',
      body:
        textParagraphs(
          'The plan needs each employee’s birth date and hire date to know when they can join.',
        ) +
        orderedList(
          `Open ${appLink('RetirementEmployeeDataApp', 'Employee data')}, and show the employees with missing data.`,
          'Open an employee, and fill in the missing data.',
          'To update many employees at once, download the template, fill it in and upload it.',
        ) +
        textParagraphs(
          'If a row has an error, we’ll show you where. No one is added until all rows are correct.',
        ),
    },
    es: {
      title: 'Completar los datos de su plan de jubilación',
      summary: 'Qué debe saber el plan de cada empleado y cómo agregar a muchos a la vez.',
      body:
        textParagraphs(
          'Sin fecha de nacimiento y de contratación no se sabe cuándo alguien puede entrar en el plan.',
        ) +
        orderedList(
          `Abra ${appLink('RetirementEmployeeDataApp', 'Datos de los empleados')} y muestre a quienes les falta información.`,
          'Abra a una persona y complete lo que falta.',
          'Para muchas personas a la vez, descargue la plantilla, complétela y súbala.',
        ) +
        textParagraphs(
          '¿Hay una fila mal en el archivo? Le decimos dónde, y no agregamos a nadie hasta que todas estén bien.',
        ),
    },
  },
  {
    id: 'retirement-contribution-limits',
    topic: 'PEOPLE',
    ageInDays: 45,
    en: {
      title: 'Limits for retirement contributions',
      summary: 'How much can go into a 401(k) account each year.',
      body:
        textParagraphs('The IRS sets new limits each year. For 2026 they are:') +
        bulletList(
          'From an employee’s pay: $24,500.',
          'From age 50, $8,000 more; from 60 to 63, $11,250 more.',
          'From the employee and the employer together: $72,000, plus the extra amounts for older employees.',
        ) +
        textParagraphs('Your plan may have lower limits. SIMPLE plans have their own limits.'),
    },
    es: {
      title: 'Límites de los aportes para la jubilación',
      summary: 'Cuánto puede entrar cada año en una cuenta 401(k).',
      body:
        textParagraphs('El IRS fija nuevos límites cada año. Para 2026 son:') +
        bulletList(
          'Del sueldo de un empleado: $24,500.',
          'Desde los 50 años, $8,000 más; de los 60 a los 63, $11,250 más.',
          'Del empleado y el empleador juntos: $72,000, sin lo que pueden agregar los empleados mayores.',
        ) +
        textParagraphs(
          'Su plan puede tener límites más bajos. Los planes SIMPLE tienen sus propios límites.',
        ),
    },
  },
  {
    id: 'retirement-profit-sharing',
    topic: 'PEOPLE',
    ageInDays: 40,
    en: {
      title: 'How profit sharing works',
      summary: 'How much each person gets of a profit-sharing contribution.',
      body:
        textParagraphs(
          'Everyone gets the same percentage of their pay, so someone who earns twice as much gets twice the amount.',
        ) +
        bulletList(
          'Forfeitures are used first. You pay the rest.',
          'No account can get more than the legal limit for the year. Anything above the limit is shared among the others.',
          'Employees with missing data get nothing until it’s filled in.',
        ),
    },
    es: {
      title: 'Cómo se reparte una ganancia',
      summary: 'Lo que recibe cada uno de una participación en las ganancias.',
      body:
        textParagraphs(
          'Todos reciben el mismo porcentaje de su salario: quien gana el doble recibe el doble.',
        ) +
        bulletList(
          'Primero se usan los fondos no adquiridos. Usted paga el resto.',
          'Ninguna cuenta recibe más de lo que permite la ley en un año. Lo que sobra en una va a las demás.',
          'Quien no tiene todos los datos que el plan necesita no recibe nada hasta que estén completos.',
        ),
    },
  },
  {
    id: 'retirement-profit-sharing-integrated',
    topic: 'PEOPLE',
    ageInDays: 40,
    en: {
      title: 'Profit sharing with Social Security',
      summary: 'Why some people get a higher percentage of their pay.',
      body:
        textParagraphs(
          'Social Security counts pay only up to a limit. Some plans make up for this:',
        ) +
        bulletList(
          'Pay above the plan’s wage base counts twice in the first part of the contribution.',
          'The law limits that part: this is the permitted disparity.',
          'The rest is shared by pay only.',
        ),
    },
    es: {
      title: 'Repartir una ganancia junto con el Seguro Social',
      summary: 'Por qué algunos reciben un porcentaje mayor de su salario.',
      body:
        textParagraphs(
          'El Seguro Social cuenta el salario solo hasta un límite. Algunos planes lo compensan:',
        ) +
        bulletList(
          'El salario que supera la base del plan cuenta dos veces en la primera parte del aporte.',
          'La ley dice cuánto puede ser esa parte: es la disparidad permitida.',
          'El resto se reparte solo según el salario.',
        ),
    },
  },
  {
    id: 'retirement-safe-harbor',
    topic: 'PEOPLE',
    ageInDays: 40,
    en: {
      title: 'Safe harbor contributions',
      summary: 'A contribution for everyone, so the plan doesn’t need annual tests.',
      body: textParagraphs(
        'The employer contributes at least 3 percent of pay for everyone who’s eligible, whether they contribute or not. The money is theirs right away.',
      ),
    },
    es: {
      title: 'Aportes de puerto seguro',
      summary: 'Lo que todos reciben para que el plan no necesite pruebas anuales.',
      body: textParagraphs(
        'El empleador da a todos los que pueden participar al menos el 3 por ciento de su salario, aporten o no. Les pertenece de inmediato.',
      ),
    },
  },
];
