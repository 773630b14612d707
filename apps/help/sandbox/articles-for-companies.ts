import { app, list, say, steps, under, type Written } from './article';

const administrators: Written['userTypes'] = ['admin'];
const firstPayroll = 'first-payroll';

/** Payroll, people and the company: for whoever runs them. The four of a guide stand in the order in which they are read. */
export const articlesForCompanies: readonly Written[] = [
  {
    id: 'payroll-start',
    topic: 'PAYROLL',
    userTypes: administrators,
    guideId: firstPayroll,
    age: 14,
    en: {
      title: 'Begin a payroll',
      summary: 'Choose the payroll, and how its checks come about.',
      body:
        steps(
          `Open ${app('PAYROLL_HTML', 'Payroll')}. What is due next stands first, with the day on which you have to submit it.`,
          'Choose “Start payroll”.',
          'Have the checks created for you, enter everything yourself, or import the hours from a file.',
        ) + say('Nobody is paid before you submit. You can leave at any time, and continue later.'),
    },
    es: {
      title: 'Iniciar una nómina',
      summary: 'Elija la nómina y cómo se crean sus cheques.',
      body:
        steps(
          `Abra ${app('PAYROLL_HTML', 'Nómina')}. Primero aparece la siguiente, con el día en que debe enviarla.`,
          'Elija «Iniciar nómina».',
          'Haga que los cheques se creen automáticamente, ingrese todo por su cuenta o importe las horas de un archivo.',
        ) + say('Nadie recibe un pago antes de que usted envíe la nómina. Puede salir cuando quiera y continuar después.'),
    },
  },
  {
    id: 'payroll-enter-pay',
    topic: 'PAYROLL',
    userTypes: administrators,
    guideId: firstPayroll,
    age: 14,
    en: {
      title: 'Enter hours and pay',
      summary: 'Fill in hours, bonuses and other earnings of each payee.',
      body:
        say('Each payee has a row. Those with a salary or standard hours are filled in already, if you have asked for that.') +
        list(
          'Type hours into the columns, and move on with the Tab key.',
          'Open a payee for whatever has no column, such as a bonus or a deduction.',
          'Somebody is not to be paid this time? Leave the row empty.',
        ) +
        say('What you enter is saved with “Save”. Rows with a mistake are marked.'),
    },
    es: {
      title: 'Ingresar horas y pagos',
      summary: 'Complete las horas, las bonificaciones y los demás ingresos de cada beneficiario.',
      body:
        say(
          'Cada beneficiario tiene una fila. Quienes tienen salario u horas habituales ya aparecen completos, si usted lo ha pedido así.',
        ) +
        list(
          'Escriba las horas en las columnas y avance con la tecla Tab.',
          'Abra un beneficiario para lo que no tiene columna, como una bonificación o una deducción.',
          '¿Alguien no debe recibir pago esta vez? Deje la fila vacía.',
        ) +
        say('Lo que ingresa se guarda con «Guardar». Las filas con errores quedan señaladas.'),
    },
  },
  {
    id: 'payroll-review',
    topic: 'PAYROLL',
    userTypes: administrators,
    guideId: firstPayroll,
    age: 14,
    en: {
      title: 'Review the totals',
      summary: 'Compare the payroll with the last one before you submit it.',
      body:
        say('The review shows what the payroll comes to: pay, taxes, and what will be taken from your bank account.') +
        under(
          'Look for these',
          list(
            'Does somebody get much more or less than last time?',
            'Is everybody there who worked, and nobody who has left?',
            'Is there enough money in the account on the day before the check date?',
          ),
        ),
    },
    es: {
      title: 'Revisar los totales',
      summary: 'Compare la nómina con la anterior antes de enviarla.',
      body:
        say('La revisión muestra a cuánto asciende la nómina: pagos, impuestos y lo que se tomará de su cuenta bancaria.') +
        under(
          'Fíjese en esto',
          list(
            '¿Alguien recibe mucho más o menos que la última vez?',
            '¿Están todos los que trabajaron y nadie que se haya ido?',
            '¿Hay dinero suficiente en la cuenta el día anterior a la fecha del cheque?',
          ),
        ),
    },
  },
  {
    id: 'payroll-submit',
    topic: 'PAYROLL',
    userTypes: administrators,
    guideId: firstPayroll,
    age: 14,
    en: {
      title: 'Submit the payroll',
      summary: 'What happens once you have submitted it, and until when you can.',
      body:
        say('Submit the payroll by the day that stands beside it. Then we pay your people, and the taxes to the agencies.') +
        say('After that, nothing in it can be changed. For a mistake, void the check or pay the rest with the next payroll.') +
        say('Too late? Submit it all the same, and call us: we tell you when your people can be paid.'),
    },
    es: {
      title: 'Enviar la nómina',
      summary: 'Qué ocurre una vez enviada y hasta cuándo puede hacerlo.',
      body:
        say(
          'Envíe la nómina a más tardar el día que aparece junto a ella. Entonces pagamos a su personal, y los impuestos a las agencias.',
        ) +
        say('Después ya no se puede cambiar nada en ella. Si hay un error, anule el cheque o pague el resto con la próxima nómina.') +
        say('¿Ya es tarde? Envíela de todos modos y llámenos: le diremos cuándo puede recibir su pago el personal.'),
    },
  },
  {
    id: 'void-check',
    topic: 'PAYROLL',
    userTypes: administrators,
    age: 30,
    en: {
      title: 'Void a check',
      summary: 'Take back a check that was wrong, lost or never cashed.',
      body:
        steps(
          `Open ${app('PAYROLL_HTML', 'Payroll')}, and choose “Void a check”.`,
          'Find the check by its payee and check date.',
          'Say in which payroll it is to be taken back.',
        ) + say('Taxes are put right with it. If somebody has been paid already, agree with them how the money comes back.'),
    },
    es: {
      title: 'Anular un cheque',
      summary: 'Retire un cheque que estaba mal, se perdió o nunca se cobró.',
      body:
        steps(
          `Abra ${app('PAYROLL_HTML', 'Nómina')} y elija «Anular un cheque».`,
          'Busque el cheque por su beneficiario y fecha.',
          'Diga en qué nómina debe anularse.',
        ) + say('Los impuestos se corrigen con ello. Si la persona ya recibió el pago, acuerde con ella cómo devolverá el dinero.'),
    },
  },
  {
    id: 'pay-bonus',
    topic: 'PAYROLL',
    userTypes: administrators,
    age: 52,
    en: {
      title: 'Pay a bonus',
      summary: 'Pay it with the usual check, or on one of its own.',
      body:
        say('A bonus on the usual check is the least work: open the payee, add the earning “Bonus”, and enter the amount.') +
        say(
          'On a check of its own it is taxed at a fixed rate, and stands out. Add a second check for the payee, and enter the bonus there.',
        ),
    },
    es: {
      title: 'Pagar una bonificación',
      summary: 'Páguela con el cheque habitual o en uno aparte.',
      body:
        say('En el cheque habitual es lo más sencillo: abra el beneficiario, agregue el ingreso de bonificación e indique el importe.') +
        say(
          'En un cheque aparte se le aplica una tasa fija de impuestos y se distingue mejor. Agregue un segundo cheque e ingrésela allí.',
        ),
    },
  },
  {
    id: 'approve-time-cards',
    topic: 'TIME',
    userTypes: administrators,
    age: 23,
    en: {
      title: 'Approve time cards',
      summary: 'Look for what is missing, and approve a whole team at once.',
      body:
        steps(
          'Open the time cards of the pay period.',
          'Show those with missing punches, and complete them.',
          'Choose all that are right, and approve them together.',
        ) + say('Approved hours go into the next payroll. Whoever changes a day afterwards has to have it approved again.'),
    },
    es: {
      title: 'Aprobar tarjetas de tiempo',
      summary: 'Busque lo que falta y apruebe a todo un equipo a la vez.',
      body:
        steps(
          'Abra las tarjetas de tiempo del período de pago.',
          'Muestre las que tienen marcaciones faltantes y complételas.',
          'Elija todas las correctas y apruébelas juntas.',
        ) + say('Las horas aprobadas pasan a la próxima nómina. Quien cambie un día después debe pedir otra aprobación.'),
    },
  },
  {
    id: 'plan-shifts',
    topic: 'TIME',
    userTypes: administrators,
    age: 44,
    en: {
      title: 'Plan shifts',
      summary: 'Draw up a week, copy it to the next, and let your people know.',
      body:
        steps(
          'Open the schedule, and choose a week.',
          'Add a shift where a person and a day meet.',
          'Copy the week if the next one is alike.',
          'Publish it: only then do your people see it.',
        ) + say('Days on which somebody is off are marked, so that you don’t plan them in.'),
    },
    es: {
      title: 'Planificar turnos',
      summary: 'Prepare una semana, cópiela a la siguiente y avise a su personal.',
      body:
        steps(
          'Abra el horario y elija una semana.',
          'Agregue un turno donde se cruzan una persona y un día.',
          'Copie la semana si la siguiente es parecida.',
          'Publíquela: solo entonces la ve su personal.',
        ) + say('Los días libres de cada persona están señalados, para que no la incluya.'),
    },
  },
  {
    id: 'hire',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 19,
    en: {
      title: 'Hire somebody',
      summary: 'Add a new employee, and have them fill in their own data.',
      body:
        steps(
          `Open ${app('COMPANY_DIR_ADM', 'People')}, and choose to add a person.`,
          'Enter their name, the first day, the job and the pay.',
          'With their email address they are invited: they enter address, bank account and taxes themselves, and sign what you ask for.',
        ) + say('You have to report a new employee to the state within 20 days. We do that with their first payroll.'),
    },
    es: {
      title: 'Contratar a una persona',
      summary: 'Agregue a un nuevo empleado y haga que complete sus propios datos.',
      body:
        steps(
          `Abra ${app('COMPANY_DIR_ADM', 'Personal')} y elija agregar a una persona.`,
          'Ingrese su nombre, el primer día, el puesto y el pago.',
          'Con su correo electrónico recibe una invitación: ella misma ingresa su dirección, cuenta bancaria e impuestos, y firma lo que usted pida.',
        ) + say('Un nuevo empleado debe notificarse al estado en un plazo de 20 días. Lo hacemos con su primera nómina.'),
    },
  },
  {
    id: 'change-pay-rate',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 37,
    en: {
      title: 'Give somebody a raise',
      summary: 'Change an hourly rate or a salary from a certain day on.',
      body:
        steps(
          'Choose “Back to the classic portal” below the navigation, and open the person there.',
          'Enter the new rate, and the day from which it holds.',
          'Save it. Payrolls from that day on use it.',
        ) + say('A day in the past doesn’t change checks that have been paid. Pay the difference as an extra earning.'),
    },
    es: {
      title: 'Aumentar el sueldo a una persona',
      summary: 'Cambie una tarifa por hora o un salario a partir de cierto día.',
      body:
        steps(
          'Elija «Volver al portal clásico» debajo de la navegación y abra allí a la persona.',
          'Ingrese la nueva tarifa y el día a partir del cual vale.',
          'Guárdela. Se usa en las nóminas desde ese día.',
        ) + say('Un día pasado no cambia los cheques ya pagados. Pague la diferencia como un ingreso adicional.'),
    },
  },
  {
    id: 'end-employment',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 66,
    en: {
      title: 'Somebody leaves the company',
      summary: 'Enter the last day, and see to the last check.',
      body:
        steps(
          'Choose “Back to the classic portal” below the navigation, open the person there, and end their employment.',
          'Enter the last day and the reason.',
          'Decide what the last check has to hold, such as vacation that was not taken.',
        ) +
        say(
          'Some states want the last check to be paid on the last day. Whoever has left can still sign in for their check stubs and W-2.',
        ),
    },
    es: {
      title: 'Una persona deja la empresa',
      summary: 'Ingrese el último día y ocúpese del último cheque.',
      body:
        steps(
          'Elija «Volver al portal clásico» debajo de la navegación, abra allí a la persona y termine su empleo.',
          'Ingrese el último día y el motivo.',
          'Decida qué debe incluir el último cheque, como vacaciones no tomadas.',
        ) +
        say(
          'Algunos estados exigen pagar el último cheque el último día.',
          'Quien se ha ido puede seguir entrando para ver sus talones y su W-2.',
        ),
    },
  },
  {
    id: 'bank-changes',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 71,
    en: {
      title: 'A bank change waits for approval',
      summary: 'Why employees approve new bank accounts themselves.',
      body:
        say('Whenever a bank account is changed, its owner has to approve it. That keeps others from sending somebody’s pay elsewhere.') +
        say(
          `Under ${app('COMPANY_DIR_ADM', 'People')} you see who hasn’t done so yet.`,
          'Remind them: until then, their pay goes to the old account.',
        ),
    },
    es: {
      title: 'Un cambio de cuenta espera aprobación',
      summary: 'Por qué los empleados aprueban ellos mismos sus nuevas cuentas.',
      body:
        say(
          'Cuando se cambia una cuenta bancaria, su titular debe aprobarlo. Así nadie puede enviar a otro lugar el pago de una persona.',
        ) +
        say(
          `En ${app('COMPANY_DIR_ADM', 'Personal')} ve quién no lo ha hecho.`,
          'Recuérdeselo: hasta entonces, su pago va a la cuenta anterior.',
        ),
    },
  },
  {
    id: 'share-document',
    topic: 'DOCUMENTS',
    userTypes: administrators,
    age: 25,
    en: {
      title: 'Share a document with your people',
      summary: 'Put up a handbook or a notice for everybody, or for some.',
      body:
        steps(
          `Open ${app('COMPANY_DOCS', 'Documents')}, and add the file.`,
          'Choose who may see it: everybody, a department, or single people.',
          'Ask for a confirmation if they have to have read it.',
        ) + say('You see who has confirmed it, and can remind the others.'),
    },
    es: {
      title: 'Compartir un documento con su personal',
      summary: 'Publique un manual o un aviso para todos o para algunos.',
      body:
        steps(
          `Abra ${app('COMPANY_DOCS', 'Documentos')} y agregue el archivo.`,
          'Elija quién puede verlo: todos, un departamento o ciertas personas.',
          'Pida una confirmación si deben haberlo leído.',
        ) + say('Usted ve quién lo ha confirmado y puede recordárselo a los demás.'),
    },
  },
  {
    id: 'ask-for-signature',
    topic: 'DOCUMENTS',
    userTypes: administrators,
    age: 39,
    en: {
      title: 'Have a document signed',
      summary: 'Send a document to several people, and follow who has signed.',
      body:
        steps(
          `Open ${app('COMPANY_DOCS', 'Documents')}, and choose the document.`,
          'Mark where somebody has to sign or fill in something.',
          'Choose the people, and send it.',
        ) + say('Everybody gets a copy of their own. What has been signed can’t be changed any more.'),
    },
    es: {
      title: 'Hacer firmar un documento',
      summary: 'Envíe un documento a varias personas y siga quién ha firmado.',
      body:
        steps(
          `Abra ${app('COMPANY_DOCS', 'Documentos')} y elija el documento.`,
          'Señale dónde hay que firmar o completar algo.',
          'Elija a las personas y envíelo.',
        ) + say('Cada persona recibe su propia copia. Lo firmado ya no se puede cambiar.'),
    },
  },
  {
    id: 'run-report',
    topic: 'REPORTS',
    userTypes: administrators,
    age: 18,
    en: {
      title: 'Run a report',
      summary: 'Choose a report, its dates and its form, and download it.',
      body:
        steps(
          `Open ${app('ReportingApp', 'Reports')}, and find the report by its name or by what is in it.`,
          'Choose the companies, the dates, and PDF or a spreadsheet.',
          'Run it. It takes a moment, and you can go on working.',
        ) + say('Mark reports that you need often with a star: they stand first.'),
    },
    es: {
      title: 'Generar un informe',
      summary: 'Elija un informe, sus fechas y su formato, y descárguelo.',
      body:
        steps(
          `Abra ${app('ReportingApp', 'Informes')} y busque el informe por su nombre o su contenido.`,
          'Elija las empresas, las fechas y PDF u hoja de cálculo.',
          'Genérelo. Tarda un momento, y usted puede seguir trabajando.',
        ) + say('Marque con una estrella los informes que usa a menudo: aparecen primero.'),
    },
  },
  {
    id: 'payroll-to-books',
    topic: 'REPORTS',
    userTypes: administrators,
    age: 80,
    en: {
      title: 'Take payroll into your books',
      summary: 'Which reports your accountant needs, and when.',
      body:
        say('Your accountant needs three reports after each payroll, best as spreadsheets:') +
        list('the payroll register, with each check,', 'the taxes by agency,', 'what was taken from your bank account.') +
        say('Save the three as a set, and run them together.'),
    },
    es: {
      title: 'Llevar la nómina a su contabilidad',
      summary: 'Qué informes necesita su contador, y cuándo.',
      body:
        say('Su contador necesita tres informes después de cada nómina, mejor como hojas de cálculo:') +
        list('el registro de la nómina, con cada cheque,', 'los impuestos por agencia,', 'lo que se tomó de su cuenta bancaria.') +
        say('Guarde los tres como un conjunto y genérelos juntos.'),
    },
  },
  {
    id: 'give-access',
    topic: 'COMPANY',
    userTypes: administrators,
    age: 11,
    en: {
      title: 'Give somebody access to the portal',
      summary: 'Decide who may run payroll, approve time or only look.',
      body:
        steps(
          `Open ${app('COMPANY_HTML', 'Company settings')}, and there who has access.`,
          'Choose a person, or invite somebody from outside, such as your accountant.',
          'Choose what they may see and change.',
        ) + say('Take access away as soon as somebody no longer needs it. Their password ends with it.'),
    },
    es: {
      title: 'Dar acceso al portal a una persona',
      summary: 'Decida quién puede procesar la nómina, aprobar tiempo o solo mirar.',
      body:
        steps(
          `Abra ${app('COMPANY_HTML', 'Configuración de la empresa')} y, allí, quién tiene acceso.`,
          'Elija a una persona o invite a alguien externo, como su contador.',
          'Elija qué puede ver y cambiar.',
        ) + say('Retire el acceso en cuanto alguien ya no lo necesite. Su contraseña deja de valer.'),
    },
  },
  {
    id: 'add-location',
    topic: 'COMPANY',
    userTypes: administrators,
    age: 90,
    en: {
      title: 'Open a new location',
      summary: 'Add a place where your people work, before anybody is paid there.',
      body:
        steps(
          `Open ${app('COMPANY_HTML', 'Company settings')}, and there your locations.`,
          'Add the place with its address.',
          'Say who works there, and from which day on.',
        ) + say('In another state your company needs tax numbers of that state. Apply for them early: it can take weeks.'),
    },
    es: {
      title: 'Abrir una nueva sede',
      summary: 'Agregue un lugar de trabajo antes de que se pague a alguien allí.',
      body:
        steps(
          `Abra ${app('COMPANY_HTML', 'Configuración de la empresa')} y, allí, sus sedes.`,
          'Agregue el lugar con su dirección.',
          'Diga quién trabaja allí y desde qué día.',
        ) + say('En otro estado, su empresa necesita números fiscales de ese estado. Solicítelos pronto: puede tardar semanas.'),
    },
  },
  {
    id: 'taxes-who-can-sign',
    topic: 'COMPANY',
    userTypes: administrators,
    age: 21,
    en: {
      title: 'Who can sign for a tax agency',
      summary: 'Whose signature lets us pay your company’s taxes.',
      body:
        say('An agency lets us pay for you once somebody has signed a power of attorney who may speak for your company:') +
        list(
          'its owner or a partner,',
          'an officer, such as the president or the treasurer,',
          'whoever one of them has named in writing.',
        ) +
        say('Your accountant can’t sign, unless they belong to one of these.'),
    },
    es: {
      title: 'Quién puede firmar ante una agencia tributaria',
      summary: 'Con qué firma podemos pagar los impuestos de su empresa.',
      body:
        say('Una agencia nos deja pagar por usted cuando firma un poder alguien que puede hablar en nombre de su empresa:') +
        list(
          'su propietario o un socio,',
          'un directivo, por ejemplo, el presidente o el tesorero,',
          'quien uno de ellos haya nombrado por escrito.',
        ) +
        say('Su contador no puede firmar, a menos que sea una de estas personas.'),
    },
  },
  {
    id: 'retirement-classifications',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 33,
    en: {
      title: 'Highly compensated and key employees',
      summary: 'Who counts as one in your retirement plan, and why it matters.',
      body:
        say('Each year we test whether your retirement plan is fair to everybody. For that it has to know two groups.') +
        under(
          'Highly compensated employees (HCE)',
          list(
            'who owned more than 5 percent of the company this year or the year before,',
            'their spouse, children, grandchildren and parents who work there, too,',
            'who was paid more in the year before than a limit that the IRS sets.',
          ),
        ) +
        under(
          'Key employees',
          list(
            'officers who are paid more than another limit of the IRS,',
            'who owns more than 5 percent of the company,',
            'who owns more than 1 percent, and is paid more than $150,000,',
            'the families of these owners.',
          ),
        ) +
        say('Somebody can belong to both groups, or to neither. Check both years: the tests compare them.'),
    },
    es: {
      title: 'Empleados altamente remunerados y clave',
      summary: 'Quién cuenta como tal en su plan de jubilación y por qué importa.',
      body:
        say('Cada año comprobamos si su plan de jubilación es justo con todos. Para ello debe conocer dos grupos.') +
        under(
          'Empleados altamente remunerados (HCE)',
          list(
            'quienes tuvieron más del 5 por ciento de la empresa este año o el anterior,',
            'su cónyuge, hijos, nietos y padres que también trabajan allí,',
            'quienes ganaron el año anterior más que un límite que fija el IRS.',
          ),
        ) +
        under(
          'Empleados clave',
          list(
            'directivos que ganan más que otro límite del IRS,',
            'quienes tienen más del 5 por ciento de la empresa,',
            'quienes tienen más del 1 por ciento y ganan más de $150,000,',
            'las familias de estos propietarios.',
          ),
        ) +
        say('Una persona puede pertenecer a ambos grupos o a ninguno. Revise los dos años: las pruebas los comparan.'),
    },
  },
  {
    id: 'retirement-employee-data',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 40,
    en: {
      title: 'Complete the data of your retirement plan',
      summary: 'What the plan has to know of each employee, and how to add many at once.',
      body:
        say('Without a birth date and a hire date nobody can tell when somebody may join the plan.') +
        steps(
          `Open ${app('RetirementEmployeeDataApp', 'Employee data')}, and show those with missing information.`,
          'Open a person, and fill in what is missing.',
          'For many people at once, download the template, fill it in and upload it.',
        ) +
        say('Is a row of the file wrong? We say where, and add nobody until all rows are right.'),
    },
    es: {
      title: 'Completar los datos de su plan de jubilación',
      summary: 'Qué debe saber el plan de cada empleado y cómo agregar a muchos a la vez.',
      body:
        say('Sin fecha de nacimiento y de contratación no se sabe cuándo alguien puede entrar en el plan.') +
        steps(
          `Abra ${app('RetirementEmployeeDataApp', 'Datos de los empleados')} y muestre a quienes les falta información.`,
          'Abra a una persona y complete lo que falta.',
          'Para muchas personas a la vez, descargue la plantilla, complétela y súbala.',
        ) +
        say('¿Hay una fila mal en el archivo? Le decimos dónde, y no agregamos a nadie hasta que todas estén bien.'),
    },
  },
  {
    id: 'retirement-contribution-limits',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 45,
    en: {
      title: 'Limits for retirement contributions',
      summary: 'How much may go into a 401(k) account each year.',
      body:
        say('The IRS sets new limits each year. For 2026 they are:') +
        list(
          'From an employee’s pay: $24,500.',
          'From age 50, $8,000 more; from 60 to 63, $11,250 more.',
          'From employee and employer together: $72,000, without what older employees may add.',
        ) +
        say('Your plan may have lower limits. SIMPLE plans have limits of their own.'),
    },
    es: {
      title: 'Límites de los aportes para la jubilación',
      summary: 'Cuánto puede entrar cada año en una cuenta 401(k).',
      body:
        say('El IRS fija nuevos límites cada año. Para 2026 son:') +
        list(
          'Del sueldo de un empleado: $24,500.',
          'Desde los 50 años, $8,000 más; de los 60 a los 63, $11,250 más.',
          'Del empleado y el empleador juntos: $72,000, sin lo que pueden añadir los empleados mayores.',
        ) +
        say('Su plan puede tener límites más bajos. Los planes SIMPLE tienen sus propios límites.'),
    },
  },
  {
    id: 'retirement-profit-sharing',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 40,
    en: {
      title: 'How a profit is shared',
      summary: 'What each person gets of a profit-sharing contribution.',
      body:
        say('Everybody gets the same percentage of their pay: who earns twice as much gets twice the amount.') +
        list(
          'What people who left have had to give up goes first. You pay the rest.',
          'No account gets more than the law allows in a year. What is too much for one goes to the others.',
          'Whoever lacks data that the plan needs gets nothing until it is complete.',
        ),
    },
    es: {
      title: 'Cómo se reparte una ganancia',
      summary: 'Lo que recibe cada uno de una participación en las ganancias.',
      body:
        say('Todos reciben el mismo porcentaje de su salario: quien gana el doble recibe el doble.') +
        list(
          'Primero se usa aquello a lo que renunciaron quienes se fueron. Usted paga el resto.',
          'Ninguna cuenta recibe más de lo que permite la ley en un año. Lo que sobra en una va a las demás.',
          'Quien no tiene todos los datos que el plan necesita no recibe nada hasta que estén completos.',
        ),
    },
  },
  {
    id: 'retirement-profit-sharing-integrated',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 40,
    en: {
      title: 'Sharing a profit together with Social Security',
      summary: 'Why some people get a higher percentage of their pay.',
      body:
        say('Social Security counts pay only up to a limit. Some plans make up for that:') +
        list(
          'Pay above the plan’s wage base counts twice in the first part of the contribution.',
          'How much that part may be, the law says: the permitted disparity.',
          'The rest goes out by pay alone.',
        ),
    },
    es: {
      title: 'Repartir una ganancia junto con el Seguro Social',
      summary: 'Por qué algunos reciben un porcentaje mayor de su salario.',
      body:
        say('El Seguro Social cuenta el salario solo hasta un límite. Algunos planes lo compensan:') +
        list(
          'El salario que supera la base del plan cuenta dos veces en la primera parte del aporte.',
          'La ley dice cuánto puede ser esa parte: es la disparidad permitida.',
          'El resto se reparte solo según el salario.',
        ),
    },
  },
  {
    id: 'retirement-safe-harbor',
    topic: 'PEOPLE',
    userTypes: administrators,
    age: 40,
    en: {
      title: 'Safe harbor contributions',
      summary: 'What everybody gets so that the plan needs no yearly tests.',
      body: say(
        'The employer gives everybody who may take part at least 3 percent of their pay, whether they contribute or not. It is theirs at once.',
      ),
    },
    es: {
      title: 'Aportes de puerto seguro',
      summary: 'Lo que todos reciben para que el plan no necesite pruebas anuales.',
      body: say(
        'El empleador da a todos los que pueden participar al menos el 3 por ciento de su salario, aporten o no. Les pertenece de inmediato.',
      ),
    },
  },
];
