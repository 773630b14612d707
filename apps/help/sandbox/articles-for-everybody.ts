import { app, list, say, steps, under, type Written } from './article';

/** What isn’t said to be for some is for all. */
const everybody: Written['userTypes'] = undefined;
const employees: Written['userTypes'] = ['employee'];

/** Signing in, one’s own pay, time and papers. */
export const articlesForEverybody: readonly Written[] = [
  {
    id: 'forgotten-password',
    topic: 'SIGN_IN',
    userTypes: everybody,
    age: 12,
    en: {
      title: 'You have forgotten your password',
      summary: 'Choose a new password with a code that we send you.',
      body:
        steps(
          'On the sign-in page, choose the link for a forgotten password.',
          'Enter your user name. We send a code to the e-mail address or phone that we know of you.',
          'Enter the code within ten minutes, and choose a new password.',
        ) + say('If your address or phone has changed, an administrator of your company can correct it for you.'),
    },
    es: {
      title: 'Olvidó su contraseña',
      summary: 'Elija una contraseña nueva con un código que le enviamos.',
      body:
        steps(
          'En la página de inicio de sesión, elija el enlace para contraseñas olvidadas.',
          'Ingrese su nombre de usuario. Enviamos un código al correo o teléfono que tenemos de usted.',
          'Ingrese el código en un plazo de diez minutos y elija una contraseña nueva.',
        ) + say('Si su correo o teléfono ha cambiado, un administrador de su empresa puede corregirlo.'),
    },
  },
  {
    id: 'locked-account',
    topic: 'SIGN_IN',
    userTypes: everybody,
    age: 40,
    en: {
      title: 'Your account is locked',
      summary: 'After five wrong passwords an account is locked, so that nobody can guess on.',
      body: say(
        'After five wrong passwords in a row, your account is locked, also for the right password. That keeps others from guessing.',
        'Choose a new password to unlock it, or ask an administrator of your company to do so.',
      ),
    },
    es: {
      title: 'Su cuenta está bloqueada',
      summary: 'Tras cinco contraseñas incorrectas, la cuenta se bloquea para que nadie siga adivinando.',
      body: say(
        'Tras cinco contraseñas incorrectas seguidas, su cuenta se bloquea, también para la contraseña correcta.',
        'Así nadie puede adivinarla.',
        'Elija una contraseña nueva para desbloquearla, o pídaselo a un administrador de su empresa.',
      ),
    },
  },
  {
    id: 'code-not-received',
    topic: 'SIGN_IN',
    userTypes: everybody,
    age: 75,
    en: {
      title: 'The sign-in code doesn’t arrive',
      summary: 'Where the code may be, and how to get another one.',
      body: list(
        'Wait a minute: some phone networks are slow.',
        'Look into the folder for unwanted e-mail.',
        'Ask for another code. Only the latest one works.',
        'Choose the other way, if you have given us both an e-mail address and a phone.',
      ),
    },
    es: {
      title: 'El código de acceso no llega',
      summary: 'Dónde puede estar el código y cómo obtener otro.',
      body: list(
        'Espere un minuto: algunas redes telefónicas son lentas.',
        'Revise la carpeta de correo no deseado.',
        'Pida otro código. Solo funciona el último.',
        'Elija el otro medio, si nos ha dado tanto un correo como un teléfono.',
      ),
    },
  },
  {
    id: 'first-sign-in',
    topic: 'SIGN_IN',
    userTypes: everybody,
    age: 9,
    en: {
      title: 'Sign in for the first time',
      summary: 'Your company invites you. The invitation holds all that you need.',
      body:
        steps(
          'Open the invitation that your company has sent you.',
          'Say who you are: your last name, and the last four digits of your social security number.',
          'Choose a user name and a password.',
        ) + say('An invitation is good for 30 days. If yours is older, ask your company for another one.'),
    },
    es: {
      title: 'Iniciar sesión por primera vez',
      summary: 'Su empresa le invita. La invitación contiene todo lo que necesita.',
      body:
        steps(
          'Abra la invitación que le ha enviado su empresa.',
          'Diga quién es: su apellido y los últimos cuatro dígitos de su número de seguro social.',
          'Elija un nombre de usuario y una contraseña.',
        ) + say('La invitación vale 30 días. Si la suya es más antigua, pida otra a su empresa.'),
    },
  },
  {
    id: 'read-check-stub',
    topic: 'PAY',
    userTypes: employees,
    age: 21,
    en: {
      title: 'Read your check stub',
      summary: 'When you get paid, what the figures on a check stub mean, and where to find older ones.',
      body:
        say(`Under ${app('CHECK_STUBS_EMP', 'Pay')} you find a check stub for each payday, the latest first.`) +
        '<table><tbody>' +
        '<tr><th scope="row">Gross pay</th><td>All that you have earned in the pay period.</td></tr>' +
        '<tr><th scope="row">Taxes</th><td>What is withheld and paid to the tax agencies for you.</td></tr>' +
        '<tr><th scope="row">Deductions</th><td>Your share of insurance, retirement and the like.</td></tr>' +
        '<tr><th scope="row">Net pay</th><td>What you get.</td></tr>' +
        '</tbody></table>',
    },
    es: {
      title: 'Leer su talón de pago',
      summary: 'Cuándo le pagan, qué significan las cifras de un talón y dónde encontrar los anteriores.',
      body:
        say(`En ${app('CHECK_STUBS_EMP', 'Pago')} encontrará un talón por cada día de pago, primero el más reciente.`) +
        '<table><tbody>' +
        '<tr><th scope="row">Pago bruto</th><td>Todo lo que ha ganado en el período de pago.</td></tr>' +
        '<tr><th scope="row">Impuestos</th><td>Lo que se retiene y se paga por usted a las agencias fiscales.</td></tr>' +
        '<tr><th scope="row">Deducciones</th><td>Su parte del seguro, de la jubilación y similares.</td></tr>' +
        '<tr><th scope="row">Pago neto</th><td>Lo que usted recibe.</td></tr>' +
        '</tbody></table>',
    },
  },
  {
    id: 'direct-deposit',
    topic: 'PAY',
    userTypes: employees,
    age: 33,
    en: {
      title: 'Change the bank account that your pay goes to',
      summary: 'Your company enters the new account, and you approve it.',
      body:
        steps(
          'Tell the administrators of your company the routing number and the account number of the new account. Both stand at the bottom of a bank check.',
          'Approve the change when we ask you to.',
        ) + say('Until you have approved it, your pay goes to the former account. Keep that open until the first pay has arrived.'),
    },
    es: {
      title: 'Cambiar la cuenta bancaria que recibe su pago',
      summary: 'Su empresa ingresa la cuenta nueva y usted la aprueba.',
      body:
        steps(
          'Indique a los administradores de su empresa el número de ruta y el de cuenta de la cuenta nueva. Ambos están al pie de un cheque del banco.',
          'Apruebe el cambio cuando se lo pidamos.',
        ) + say('Hasta que lo apruebe, su pago va a la cuenta anterior. Manténgala abierta hasta que llegue el primer pago.'),
    },
  },
  {
    id: 'address',
    topic: 'PAY',
    userTypes: employees,
    age: 21,
    en: {
      title: 'Change your address',
      summary: 'You have moved: your company enters the new address.',
      body: say(
        'Tell the administrators of your company the new address, and the day on which you move.',
        'Do so before the next payday: where you live decides which taxes come off your pay, and where your W-2 goes.',
      ),
    },
    es: {
      title: 'Cambiar su dirección',
      summary: 'Se ha mudado: su empresa ingresa la dirección nueva.',
      body: say(
        'Indique a los administradores de su empresa la dirección nueva y el día en que se muda.',
        'Hágalo antes del próximo día de pago: de donde vive dependen los impuestos que se le retienen y adónde llega su W-2.',
      ),
    },
  },
  {
    id: 'w2',
    topic: 'PAY',
    userTypes: everybody,
    age: 5,
    en: {
      title: 'Get your W-2',
      summary: 'The form W-2 for your tax return is ready by the end of January.',
      body:
        say(
          'Your W-2 says what you have earned in a year, and which taxes were withheld. You need it for your tax return.',
          `It is under ${app('MY_DOCS', 'My documents')} by the end of January. If you want it on paper, tell your company.`,
        ) +
        under(
          'It is lost, or there is a mistake in it',
          say('Ask your company. Its administrators can order another copy with a support ticket, and have mistakes corrected.'),
        ),
    },
    es: {
      title: 'Obtener su W-2',
      summary: 'El formulario W-2 para su declaración está listo a finales de enero.',
      body:
        say(
          'Su W-2 dice cuánto ha ganado en un año y qué impuestos se le retuvieron. Lo necesita para su declaración.',
          `Está en ${app('MY_DOCS', 'Mis documentos')} a más tardar a finales de enero. Si lo quiere en papel, avise a su empresa.`,
        ) +
        under(
          'Se perdió, o contiene un error',
          say('Consulte a su empresa. Sus administradores pueden pedir otra copia con una solicitud de soporte y hacer corregir errores.'),
        ),
    },
  },
  {
    id: 'retirement-savings',
    topic: 'PAY',
    userTypes: employees,
    age: 3,
    en: {
      title: 'Ask about your retirement savings',
      summary: 'What you have saved, what you put in, and what you still owe on a loan.',
      body: say(
        'Call retirement services, or write to them: they tell you what you have saved and what you owe, and change what you put in. You find them under Your contacts, at the top of each page.',
        `What has gone into the plan on a payday stands in its check stub, under ${app('CHECK_STUBS_EMP', 'Pay')}.`,
      ),
    },
    es: {
      title: 'Preguntar por sus ahorros para la jubilación',
      summary: 'Cuánto ha ahorrado, cuánto aporta y cuánto debe aún de un préstamo.',
      body: say(
        'Llame o escriba a los servicios de jubilación: le dicen cuánto ha ahorrado y cuánto debe, y cambian lo que aporta. Los encuentra en Sus contactos, arriba en cada página.',
        `Lo que fue al plan en un día de pago está en su talón, en ${app('CHECK_STUBS_EMP', 'Pago')}.`,
      ),
    },
  },
  {
    id: 'tax-withholding',
    topic: 'PAY',
    userTypes: employees,
    age: 58,
    en: {
      title: 'Change how much tax is withheld',
      summary: 'After a marriage, a child or a second job, look over your W-4.',
      body:
        say('Your form W-4 decides how much federal tax is withheld from your pay. Change it whenever your life does.') +
        steps('Open your personal data, and there your taxes.', 'Answer the questions on the form, and sign it.') +
        say('The change counts from your next paycheck on. We can’t advise you on taxes: ask a tax advisor which answers fit you.'),
    },
    es: {
      title: 'Cambiar cuánto impuesto se le retiene',
      summary: 'Tras una boda, un hijo o un segundo empleo, revise su W-4.',
      body:
        say('Su formulario W-4 decide cuánto impuesto federal se retiene de su pago. Cámbielo cuando cambie su situación.') +
        steps('Abra sus datos personales y, allí, sus impuestos.', 'Responda las preguntas del formulario y fírmelo.') +
        say(
          'El cambio vale a partir de su próximo pago.',
          'No podemos asesorarle sobre impuestos: pregunte a un asesor fiscal qué respuestas le convienen.',
        ),
    },
  },
  {
    id: 'clock-in',
    topic: 'TIME',
    userTypes: employees,
    age: 16,
    en: {
      title: 'Clock in and out',
      summary: 'Record when you work, take a meal or change to another job.',
      body:
        steps(
          `Open ${app('TAHTML_EMP', 'Time')}.`,
          'Choose “Clock in” when you begin, and “Clock out” when you are done.',
          'For a meal, choose “Begin meal” and “End meal”.',
        ) + say('Your company may ask where you are. Then allow your browser or phone to say so.'),
    },
    es: {
      title: 'Marcar la entrada y la salida',
      summary: 'Registre cuándo trabaja, come o cambia de puesto.',
      body:
        steps(
          `Abra ${app('TAHTML_EMP', 'Tiempo')}.`,
          'Marque la entrada cuando empiece y la salida cuando termine.',
          'Para una comida, marque su comienzo y su final.',
        ) + say('Es posible que su empresa pregunte dónde está. En ese caso, permita que su navegador o teléfono lo diga.'),
    },
  },
  {
    id: 'missing-punch',
    topic: 'TIME',
    userTypes: employees,
    age: 27,
    en: {
      title: 'You have forgotten to clock in or out',
      summary: 'Add a missing punch before your time card is approved.',
      body:
        say('A day with a missing punch is marked on your time card. It isn’t paid until it is complete.') +
        steps('Open the day on your time card.', 'Add the time at which you began or ended, and say why it is missing.') +
        say('Your supervisor sees the change. If you can’t add it yourself, ask them to.'),
    },
    es: {
      title: 'Olvidó marcar la entrada o la salida',
      summary: 'Agregue una marcación que falta antes de que se apruebe su tarjeta de tiempo.',
      body:
        say('Un día al que le falta una marcación está señalado en su tarjeta de tiempo. No se paga hasta que esté completo.') +
        steps('Abra el día en su tarjeta de tiempo.', 'Agregue la hora en que empezó o terminó y diga por qué falta.') +
        say('Su supervisor ve el cambio. Si usted no puede agregarla, pídaselo.'),
    },
  },
  {
    id: 'request-time-off',
    topic: 'TIME',
    userTypes: employees,
    age: 48,
    en: {
      title: 'Ask for time off',
      summary: 'See how many days you have, ask for some, and follow the answer.',
      body:
        steps(
          `Open ${app('TAHTML_EMP', 'Time')}, and there your time off.`,
          'See what you have of each type: vacation, sick leave and others.',
          'Choose the days and the type, and send your request.',
        ) + say('Your supervisor answers it. As long as nobody has, you can change the request or take it back.'),
    },
    es: {
      title: 'Solicitar tiempo libre',
      summary: 'Vea cuántos días tiene, solicite algunos y siga la respuesta.',
      body:
        steps(
          `Abra ${app('TAHTML_EMP', 'Tiempo')} y, allí, su tiempo libre.`,
          'Vea cuánto tiene de cada tipo: vacaciones, enfermedad y otros.',
          'Elija los días y el tipo, y envíe su solicitud.',
        ) + say('Su supervisor la responde. Mientras nadie lo haya hecho, puede cambiarla o retirarla.'),
    },
  },
  {
    id: 'sign-document',
    topic: 'DOCUMENTS',
    userTypes: employees,
    age: 62,
    en: {
      title: 'Sign a document',
      summary: 'Sign what your company has sent you, on the computer or the phone.',
      body:
        steps(
          `Open ${app('MY_DOCS', 'My documents')}. What waits for you stands first.`,
          'Read the document, and fill in what is asked.',
          'Sign it, and send it. You keep a copy.',
        ) + say('Is something wrong in it? Don’t sign, and tell your company.'),
    },
    es: {
      title: 'Firmar un documento',
      summary: 'Firme lo que su empresa le ha enviado, en la computadora o en el teléfono.',
      body:
        steps(
          `Abra ${app('MY_DOCS', 'Mis documentos')}. Lo que le espera aparece primero.`,
          'Lea el documento y complete lo que se pide.',
          'Fírmelo y envíelo. Usted conserva una copia.',
        ) + say('¿Hay algún error? No lo firme y avise a su empresa.'),
    },
  },
];
